/*
 * Exchanges the looks of a node and keeps the dressing around the place in step with them.
 * ChangeItem and ReplaceItem differ in which old look they hide at once, then both go through
 * Swap. Swap takes the old look down, loads the new one and builds it up, strictly one after the
 * other. ChangeItem also waits for the camera afterwards.
 */
#include "decoration/world/views/DecoNodeGraphic.h"

#include "decoration/world/model/DecoManager.h"
#include "decoration/world/views/DecoWorldGraphic.h"
#include "decoration/world/views/RuntimeAnimatorManager.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"

namespace Game {

namespace {

constexpr std::string_view Weeds = "before", Company = "after";
constexpr float DressingFadeSeconds = 0.6f;

}

void DecoNodeGraphic::Show(bool playNormalAnim) {
    DecoItem* item = node.CurrentItem();
    if (item) item->Show(playNormalAnim);
    // A node without a look counts as neglected, just like one with the default look.
    bool isMended = item && !item->IsDefault();
    ShowDressing(Weeds, !isMended, Animate::No);
    ShowDressing(Company, isMended, Animate::No);
    node.ViewDependenceTest();
}

// The dressing lies beside the node's view, so that it stays still when the place is tapped.
void DecoNodeGraphic::ShowDressing(std::string_view when, bool shown, Animate animate) {
    // For node 12 the weeds are found at "Dressing/12/before". A place without dressing is simply
    // skipped.
    Node* dressing = view ? view->Parent()->Find(Format("Dressing/{0}/{1}", node.Id(), when)) : nullptr;
    if (!dressing) return;
    // An older fade would otherwise run on and set the visibility to its own value at its end.
    Tween::KillOf(dressing);
    auto* group = dressing->Require<CanvasGroup>();
    if (animate == Animate::No) {
        // An interrupted or finished fade may have left the dressing transparent.
        group->SetAlpha(1);
        return dressing->SetActive(shown);
    }
    // A hidden dressing fades in from nothing. One that is still visible goes on from its present
    // alpha, without a jump.
    if (!dressing->IsActiveSelf()) group->SetAlpha(0);
    dressing->SetActive(true);
    Tween::Fade(*dressing, shown ? 1 : 0, DressingFadeSeconds).OnEnd(Callback<>(dressing, [dressing, shown] {
        // After fading out the node is switched off as well, and after fading in it stays on.
        dressing->SetActive(shown);
    }));
}

// --- Swapping looks

Routine DecoNodeGraphic::Swap(int itemId, SwapAnimations animations) {
    DecoItem *before = node.CurrentItem(), *after = node.ItemDic().Find(itemId);
    bool isMended = after && !after->IsDefault();
    Animate fade = animations.playShowAnim ? Animate::Yes : Animate::No;
    // The new look may already have a view, which must not show while the old one is being taken
    // down.
    if (after) after->Hide(Animate::No);
    if (after) ShowDressing(Weeds, !isMended, fade);
    if (before) before->ShowSelectStatus(false);
    if (before && animations.playHideAnim) co_await before->Graphic().Hide(Animate::Yes);
    // An unknown id only removes the old look. The view is checked here because it may have been
    // unloaded during the wait.
    if (!after || !view) co_return;

    after->LoadGraphic(view.Get());
    after->ShowSelectStatus(false);
    // With a show animation the loops wait, because PlayShowAnimation starts them when the
    // building stands.
    after->Show(/*playNormalAnim=*/!animations.playShowAnim);
    if (animations.playShowAnim) co_await after->Graphic().PlayShowAnimation();
    // The weeds fade at the beginning, but the company comes only after the building is up.
    ShowDressing(Company, isMended, fade);
}

Routine DecoNodeGraphic::ChangeItem(int itemId, SwapAnimations animations) {
    if (!view) co_return;
    // A neglected place never stays behind the look that mends it.
    DecoItem* before = node.CurrentItem();
    // Any other look stays where it is here, whereas ReplaceItem hides whichever look is current.
    if (before && before->IsDefault() && !animations.playHideAnim) before->Hide(Animate::No);
    co_await Swap(itemId, animations);
    // The camera goes back only after a show animation of a look that exists.
    if (!animations.playShowAnim || !node.ItemDic().Find(itemId)) co_return;

    auto isBack = std::make_shared<bool>(false);
    // The routine ends when the camera has arrived, so whoever awaits ChangeItem also waits for
    // that.
    DecoWorldGraphic::Of(node.World()).Camera().FocusDefaultCameraSize({this, [isBack] { *isBack = true; }});
    while (!*isBack) co_await NextFrame();
}

Routine DecoNodeGraphic::ReplaceItem(int itemId, SwapAnimations animations) {
    if (!view) co_return;
    if (node.CurrentItem() && !animations.playHideAnim) node.CurrentItem()->Hide(Animate::No);
    co_await Swap(itemId, animations);
}

// --- Actions and anchors

void DecoNodeGraphic::PlayAction(DecoNodeAction action) {
    if (action == DecoNodeAction::OpenDoor && node.CurrentItem()) node.CurrentItem()->PlayAnimation("OpenDoor");
}

void DecoNodeGraphic::PlayTapAnimation() {
    if (!view) return;
    // The animator sits on the node's own view, so the place moves as a whole, whichever look
    // stands there.
    auto* animator = view->Require<Animator>();
    animator->SetController(RuntimeAnimatorManager::Instance().GetCommonClick());
    animator->Play("click");
}

// The look's anchor comes first, then the node's own child of that name, then the node itself. The
// result is null only if there is neither a look's anchor nor a view.
Node* DecoNodeGraphic::Anchor(Node* ofItem, std::string_view name) const {
    if (ofItem || !view) return ofItem;
    Node* own = view->Find(name);
    return own ? own : view.Get();
}

Node* DecoNodeGraphic::TipTransform() const {
    return Anchor(node.CurrentItem() ? node.CurrentItem()->TipTransform() : nullptr, "Tip");
}

Node* DecoNodeGraphic::CameraTipTransform() const {
    return Anchor(node.CurrentItem() ? node.CurrentItem()->CameraTipTransform() : nullptr, "CameraTip");
}

}
