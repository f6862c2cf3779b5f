#include "spare/motion/AnimatorUtils.h"

#include <memory>
#include <string>
#include <utility>

#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "ui/windows/UIRoot.h"

namespace Game {

const Clip* AnimatorUtils::GetClipInfo(const Animator* animator, std::string_view clipName) {
    return animator && animator->Controller() ? animator->Controller()->Find(clipName) : nullptr;
}

bool ExtendMethods::Play(Animator* animator, std::string_view state, Callback<Animator&> onComplete) {
    return Play(animator, state, 0.f, std::move(onComplete));
}

bool ExtendMethods::Play(Animator* animator, std::string_view state, float normalized, Callback<Animator&> onComplete) {
    const Clip* clip = AnimatorUtils::GetClipInfo(animator, state);
    if (!clip) return false;
    const std::string name = clip->name, next = clip->next;
    float delay = (1 - normalized) * clip->length;
    animator->GetNode().SetActive(true);
    animator->SetEnabled(true);
    animator->Play(state, normalized);
    animator->Advance(0);
    if (!onComplete) return true;
    if (!(delay > 0)) {
        onComplete(*animator);
        return true;
    }
    constexpr float early = 0.01f;
    if (delay > early) delay -= early;

    // One frame can pass both the delay and the end of the state. A state that moves on by itself then has completed.
    auto leftEarly = std::make_shared<bool>(false);
    auto watch = [=](float share) {
        if (share < 1) *leftEarly = animator->CurrentState() != name;
    };
    auto finish = [=] {
        const std::string& current = animator->CurrentState();
        const bool ranThrough = current == name || (!next.empty() && current == next && !*leftEarly);
        if (ranThrough && animator->IsActiveAndEnabled()) onComplete(*animator);
    };
    Tween::Float(0, 1, delay, {animator, watch})
        .SetEase(Ease::Linear)
        .SetClock(animator->clock)
        .OnEnd({animator, finish});
    return true;
}

bool ExtendMethods::Play(ClipAnimation* animation, Callback<> onComplete) {
    if (!animation || !animation->clip) return false;
    animation->GetNode().SetActive(true);
    animation->SetEnabled(true);
    animation->Play();
    const Ref<ClipAnimation> kept = animation;
    if (animation->clip->length <= 0) std::exchange(onComplete, {})();
    auto finish = [animation, onComplete] {
        const bool wasEnabled = animation->IsEnabled();
        animation->Stop();
        animation->SetEnabled(false);
        if (wasEnabled && animation->clip && animation->GetNode().IsActive()) onComplete();
    };
    Start(&UIRoot::Instance(), WaitPlay(kept, {kept.Get(), finish}));
    return true;
}

Routine ExtendMethods::WaitPlay(Ref<ClipAnimation> animation, Callback<> action) {
    while (animation && animation->IsPlaying()) co_await NextFrame();
    action();
}

}
