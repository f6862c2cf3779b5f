#pragma once
#include "decoration/world/views/DecoGraphic.h"

namespace Game {

class FollowTargetBase;

// What an area's view asks of the downloads. Without them every area counts as present.
class AreaDownloads : public Replaceable<AreaDownloads> {
public:
    virtual int CountMissingBundles(int /*areaId*/) { return 0; }
    virtual FollowTargetBase* CreateOverlay(int /*areaId*/) { return nullptr; }  // the caller destroys its node
};

// The view of an area: a child for each of its nodes. Its parent in the world's map holds the area's touch shape and
// camera anchors. While bundles of the area are missing, an overlay offers their download.
class DecoAreaGraphic : public DecoGraphic, public AreaView {
public:
    explicit DecoAreaGraphic(DecoArea& area) : area(area) {}
    ~DecoAreaGraphic() override;

    void Show(bool fromLogin) override;
    void RefreshMask(Animate animate) override;
    void RefreshLoadingButton() override;
    void HideDownloadButton();
    bool TouchTest(Vec2 screenPos) override;
    bool IsResReady() const { return resReady; }
    Node* WorldArea109Node() const;

private:
    std::string PrefabPath() const override;
    void OnLoad() override;
    void OnUnload() override;
    void InitResStatus();

    DecoArea& area;
    Ref<FollowTargetBase> areaLoading;
    bool resReady = false, maskStatus = false;
};

}
