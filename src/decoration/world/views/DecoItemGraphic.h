#pragma once
#include "decoration/world/views/DecoGraphic.h"
#include "platform/time/Tween.h"

namespace Platform {
struct AnimationController;
struct SkeletonEntry;
}

namespace Game {

// The view of one look. It builds itself up, takes itself down and glows while the player chooses. It finds the parts
// of its template by their names:
//
//   1, 2, 3 ...       building steps, in this order; also below a group that is named like a runtime animator
//   vexDust_2         the effect vexDust plays here when its sibling "2" moves
//   Loop...           its animator runs once the look stands
//   model...          plays its own "appear" at the beginning
//   skeleton_...      plays "first_confirm", and "Normal" while the look stands
//   npc_...           fades in after the building, once InitAttachedNpc was called
//   Tip, CameraTip    anchors
class DecoItemGraphic : public DecoGraphic, public ItemView {
public:
    explicit DecoItemGraphic(DecoItem& item) : item(item) {}
    ~DecoItemGraphic() override { glow.Kill(); }

    Routine AsyncLoad(Ref<Node> parent, Callback<> onFinished, bool isPreview) override;
    void Show(bool playNormalAnim) override;
    void ActiveObj(bool isActive);
    void InitAttachedNpc();

    Routine Hide(Animate animate) override;
    Routine PlayRemoveAnimation();
    Routine PlayShowAnimation() override;
    void PlayAnimation(std::string_view name) override;
    void StopAnimators() override { EnableAnimator(false, Skeletons::Ignored); }
    void ReplaceStandIn() override;

    void ShowSelectStatus(bool isShow) override;
    void MarkGray(bool gray, Animate animate) override;
    DecoItemTouchResult TouchTest(Vec2 screenPos) override;
    Node* TipTransform() const override;
    Node* CameraTipTransform() const override;

private:
    std::string PrefabPath() const override;
    Node* Instantiate(Node* parent) override;
    void OnLoad() override;
    void OnUnload() override;

    void InitAnimator();
    void CollectSteps(const Node& group, std::shared_ptr<const AnimationController> controller);
    void PlayEffectOf(const Node& part);
    Routine PlaySteps(float stepTime, float* clipTime, bool keepsLongest);
    Routine ShowSteps(float* longestClip);
    Routine ShowSkeletons();
    std::shared_ptr<SkeletonEntry> ConfirmSkeletons();
    void RestSkeletons();
    void FadeNpcs(float alpha, float seconds);
    void SetViewActive(bool active);
    void ApplyLight(float light);

    DecoItem& item;
    std::vector<Ref<Animator>> loopAnimators, modelAnimators;
    std::vector<Ref<Node>> attachedNpcs;
    Tween glow;
    bool isInitAnimator = false;
    bool isStandIn = false;  // the view is that of the neglected place
    int sequence = 0;        // counts what changed the view, so that an overtaken animation lets go of it
};

}
