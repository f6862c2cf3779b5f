#include "ui/widgets/AnimControlManager.h"

#include "platform/animation/Animator.h"
#include "platform/time/Tween.h"
#include "services/view/PlayAnimation.h"
#include "ui/windows/UIWindow.h"

namespace Game {
namespace {

float HiddenY(AnimKey key, float shownY) {
    switch (key) {
        case AnimKey::Main_Bottom: return -400;
        case AnimKey::Der_Select:
        case AnimKey::World_BuyNode:
        case AnimKey::World_Lockode: return -460;
        case AnimKey::Der_Top:
        case AnimKey::World_Top: return 240;
        default: return shownY;
    }
}

}

const AnimStruct* AnimControlManager::InitAnimControl(AnimKey animKey, Node* animObj, GroupMotion motion,
                                                      float moveTime) {
    if (!animObj) return nullptr;
    AnimStruct& group = animControlDatas[animKey];
    if (group.animGameObj) return &group;
    Vec2 shown = animObj->AnchoredPosition();
    bool isAnimator = motion == GroupMotion::Animator;
    group = {.animGameObj = animObj,
             .moveTime = moveTime,
             .initPositon = shown,
             .endPosition = {shown.x, HiddenY(animKey, shown.y)},
             .isAnimator = isAnimator,
             .animator = isAnimator ? animObj->Get<Animator>() : nullptr};
    return &group;
}

void AnimControlManager::AnimShow(AnimKey animKey, bool isShow, Pace pace, Callback<> endCall) {
    auto found = animControlDatas.find(animKey);
    if (found == animControlDatas.end() || !found->second.animGameObj || found->second.isShow == isShow)
        return endCall();
    AnimStruct& group = found->second;
    group.isShow = isShow;
    Node& node = *group.animGameObj;
    Tween::KillOf(&node);

    if (group.isAnimator) {
        if (!group.animator) return endCall();
        const char* state = isShow ? UIAnimationConst::Appear : UIAnimationConst::DisAppear;
        Start(this, CommonUtils::PlayAnimation(group.animator, state, "", endCall, AnimationSound::Play));
        return;
    }
    Vec2 target = isShow ? group.initPositon : group.endPosition;
    if (pace == Pace::Immediate) {
        node.SetAnchoredPosition(target);
        return endCall();
    }
    Tween::MoveAnchored(node, target, group.moveTime).SetEase(Ease::Linear).OnEnd(std::move(endCall));
}

bool AnimControlManager::IsShow(AnimKey animKey) const {
    auto found = animControlDatas.find(animKey);
    return found != animControlDatas.end() && found->second.isShow;
}

}

template class Framework::Manager<Game::AnimControlManager>;
