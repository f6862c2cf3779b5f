#pragma once
#include <string>
#include <vector>

#include "platform/animation/Animator.h"
#include "platform/draw/Drawable.h"
#include "platform/input/Pointer.h"
#include "platform/widgets/ScrollView.h"
#include "tutorial/GuideTypes.h"
#include "ui/windows/Window.h"

namespace Config {
struct TableGuide;
}

namespace Game {

class CloseButton;
class GuideMask;
class GuideRoom;

struct GuideStepArgs {
    const Config::TableGuide* row = nullptr;
    std::string targetKey = {};
};

// Shows a strong tutorial step: the mask with its hole, a tip, a hand and perhaps a skip button. GuideSubSystem opens
// it and hides it again, so every opening resets it.
//
// The mask must never trap the player. While another window covers the target, this one steps aside; if the target is
// gone for good, the step is dropped and starts again on its next report. Where a step can be skipped, so do the back
// key and the close button of the window below, which then closes as well.
class UIGuidePortraitController : public Window<GuideStepArgs>, public ClickReceiver {
public:
    void OnSkipClicked();
    bool IsAside() const { return isAside; }

    void PrivateAwake() override;
    void UpdateCanvasSortOrder() override;
    bool OnBack() override;
    void OnClick(PointerEvent& event) override;
    void OnFrame() override;
    void OnHide() override;

private:
    // A node that is drawn above the mask for the time of the step.
    struct Lifted {
        Ref<Canvas> canvas;
        bool isAdded;  // otherwise the canvas is the node's own, and gets its order back
        int formerOrder;
    };

    void OnOpen() override;
    void Present();
    void ShowPortrait();
    void PlaceTip();
    void PointTail(Node& tip, const Rect& subject, const GuideRoom& room);
    bool HasMoved();
    void MoveHand();
    Routine ShowSkipButtonLater();
    void LiftTopLayers();
    void LowerTopLayers();
    void DropTopLayers();
    bool IsTargetOnItsWay();
    void WatchTarget();
    bool IsCovered(const Node& target) const;
    void SetAside(bool aside);
    Node* Target() const;
    GuideTargetType TargetType() const;
    CloseButton* FindCloseButton(Vec2 screenPoint) const;

    Ref<GuideMask> mask;
    Vec2 lastPlace;  // of the target
    Vec2 placedAt;   // where the target was when the tip found its place
    Vec2 fingertip;  // from the target's middle
    float handAngle = 0;
    std::vector<Lifted> lifted;
    std::vector<Ref<Drawable>> untouchable;     // lit pictures that let touches through to the mask
    std::vector<Ref<Animator>> hushed;          // parts of the target that else take turns with others
    Ref<ScrollView> list;                       // around the target
    std::vector<Ref<Node>> switchedOn;          // top layers that the step has made active
    const Config::TableGuide* shown = nullptr;  // null while the window is hidden
    double handStart = 0, presentedAt = 0, lastSeen = 0, nextWatch = 0;
    bool hasSeenTarget = false;  // since the step is shown
    bool isAside = false;
};

}
