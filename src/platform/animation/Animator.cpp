#include "platform/animation/Animator.h"

#include <algorithm>
#include <cmath>

#include "platform/animation/SkeletonView.h"
#include "platform/core/Clock.h"
#include "platform/core/Guard.h"
#include "platform/scene/Node.h"

namespace Platform {

Animator::Animator(const Animator& other)
    : Component(other),
      speed(other.speed),
      resumes(other.resumes),
      clock(other.clock),
      controller(other.controller),
      player(other.player) {}

void Animator::SetController(AnimationControllerPtr value) {
    if (controller == value) return;
    auto keep = std::exchange(controller, std::move(value));
    clip = nullptr;
    isOver = true;
    if (isShown && controller && !controller->states.empty()) Begin(&controller->states.front(), 0, 0);
}

bool Animator::Play(std::string_view state, float share) {
    const Clip* next = controller ? controller->Find(state) : nullptr;
    return Begin(next, next ? next->length * std::clamp(share, 0.f, 1.f) : 0, 0);
}

bool Animator::CrossFade(std::string_view state, float seconds) {
    return Begin(controller ? controller->Find(state) : nullptr, 0, seconds);
}

bool Animator::Begin(const Clip* next, double from, double fade) {
    if (!next) return false;
    if (next->tracks.empty()) Settle();
    clip = next;
    time = from;
    heard = from - frameTolerance;
    fadeTime = fade;
    begunIn = Clock::FrameNumber();
    isOver = false;
    // A state requested while the node is being shown takes precedence over the first state.
    wasAsked = !isShown && GetNode().IsActive();
    ++plays;
    player.Begin(GetNode(), *clip);
    Pose();
    return true;
}

// What was cut short must not stay halfway, when the next state leaves it alone.
void Animator::Settle() {
    if (clip && !std::exchange(isOver, true)) player.Pose(clip->loops ? 0 : clip->length);
}

const std::string& Animator::CurrentState() const {
    static const std::string none;
    return clip ? clip->name : none;
}

float Animator::ClipLength(std::string_view name) const {
    const Clip* found = controller ? controller->Find(name) : nullptr;
    return found ? found->length : 1;
}

void Animator::OnShow() {
    isShown = true;
    bool goesOn = std::exchange(wasAsked, false) || (resumes && clip);
    if (!goesOn && controller && !controller->states.empty()) Begin(&controller->states.front(), 0, 0);
}

void Animator::OnHide() {
    isShown = false;
    if (!resumes && !GetNode().IsActive()) Settle();
}

void Animator::OnFrame() {
    if (isOver) return;
    double passed = clock == ClockKind::Game ? Clock::FrameTime() : Clock::UnscaledFrameTime();
    Advance(begunIn == Clock::FrameNumber() ? 0 : passed);
}

void Animator::Pose() {
    double place =
        clip->loops && clip->length > 0 ? std::fmod(time, clip->length) : std::min<double>(time, clip->length);
    player.Pose(place, fadeTime > time ? static_cast<float>(time / fadeTime) : 1);
}

void Animator::Advance(double seconds) {
    if (!clip || isOver) return;
    uint32_t played = plays;
    time += seconds * speed;
    Pose();
    if (plays == played) Call();
    if (plays != played || clip->loops || time + frameTolerance < std::max<double>(clip->length, fadeTime)) return;
    isOver = true;
    if (!clip->next.empty()) Play(clip->next);
}

void Animator::Call() {
    double until = time + frameTolerance, from = std::exchange(heard, until);
    if (clip->calls.empty()) return;
    uint32_t played = plays;
    for (const std::string& name : clip->CallsBetween(from, until, clip->loops)) {
        std::vector<Component*> components = GetNode().Components();
        for (Component* component : components)
            if (auto* receiver = dynamic_cast<AnimationCallReceiver*>(component))
                Guarded("an animation's call", [&] { receiver->OnAnimationCall(name); });
        if (plays != played) return;  // the handler started another state
    }
}

bool AttachAnimator(Node& view, const AnimationControllerPtr& controller) {
    if (!controller) return false;
    if (auto* figure = view.Get<SkeletonView>())
        figure->SetData(controller);
    else
        static_cast<Animator*>(view.AttachUncreated(TypeOf<Animator>()))->SetController(controller);
    return true;
}

}

template const Platform::ComponentType& Platform::TypeOf<Platform::Animator>();
