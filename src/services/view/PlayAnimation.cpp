#include "services/view/PlayAnimation.h"

#include <cmath>

#include "common/time/Delays.h"
#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"
#include "platform/scene/Node.h"
#include "services/audio/AudioManager.h"

namespace Game {

namespace {

Task<> Pass(float seconds) {
    co_await Seconds(seconds);
}

}

Routine CommonUtils::PlayAnimation(Ref<Animator> animator, std::string playAnimName, std::string endAnimName,
                                   std::function<void()> onEnd, AnimationSound sound) {
    if (!animator) co_return;
    if (sound == AnimationSound::Play && playAnimName == "disappear") AudioManager::PlaySound("sfx_ui_inferface_close");
    animator->Play(playAnimName);
    co_await Seconds(animator->ClipLength(playAnimName));
    if (animator && !endAnimName.empty()) animator->Play(endAnimName);
    if (onEnd) onEnd();
}

float CommonUtils::GetAnimTime(const Animator* animator, std::string_view playAnimName) {
    return animator ? animator->ClipLength(playAnimName) : 1;
}

void XUtility::PlayAnimation(Animator* animator, std::string_view stateName, Callback<> finishCallback, float speed) {
    float seconds = 0;
    if (animator && animator->HasState(stateName) && (animator->GetNode().IsActive() || !finishCallback)) {
        animator->speed = speed;
        animator->Play(stateName);
        seconds = animator->ClipLength(stateName) / speed;
    }
    if (finishCallback) WaitSeconds(seconds, std::move(finishCallback));
}

Task<> XUtility::PlayAnimationAsync(Animator* animator, std::string stateName) {
    TaskSource<> end;
    PlayAnimation(animator, stateName, Unowned([end] { end.Complete(); }));
    return end.GetTask();
}

Task<> XUtility::PlaySkeletonAnimation(SkeletonView* view, std::string_view animationName, float timeScale, bool loop) {
    if (!view) return {};
    SkeletonEntryPtr entry = view->Set(0, animationName, loop);
    entry->timeScale = timeScale;
    view->Advance(0);
    return Pass(entry->end / std::abs(timeScale));
}

void ExtendMethods::PlayAnim(Animator* animator, std::string_view name) {
    if (animator && animator->IsActiveAndEnabled()) animator->Play(name);
}

}
