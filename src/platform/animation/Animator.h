#pragma once
#include <string>
#include <string_view>

#include "platform/animation/AnimationController.h"
#include "platform/animation/ClipPlayer.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"

namespace Platform {

// A component on the animator's node implements this to receive clip events such as "OnAnimationFinished".
class AnimationCallReceiver {
public:
    virtual void OnAnimationCall(const std::string& name) = 0;

protected:
    ~AnimationCallReceiver() = default;
};

// Plays a controller's states on its node and descendants. Each time it is shown it begins the first state, as a window
// needs it, or goes on where it was if it `resumes`. There is no callback for the end of a state: query its length or
// put an event in the clip.
class Animator : public Component {
public:
    Animator() = default;
    Animator(const Animator& other);

    const AnimationControllerPtr& Controller() const { return controller; }
    void SetController(AnimationControllerPtr value);

    // Starts a state immediately, optionally at a fraction of its length. Returns false for an unknown state.
    bool Play(std::string_view state, float share = 0);
    bool CrossFade(std::string_view state, float seconds);
    void Advance(double seconds);  // 0 fires the events at time zero

    bool HasState(std::string_view state) const { return controller && controller->Find(state); }
    const std::string& CurrentState() const;  // "" without one
    float CurrentLength() const { return clip ? clip->length : 0; }
    float ClipLength(std::string_view name) const;  // 1 when unknown

    float speed = 1;
    bool resumes = false;
    ClockKind clock = ClockKind::Game;

    void OnShow() override;
    void OnHide() override;
    void OnFrame() override;

private:
    bool Begin(const Clip* next, double from, double fade);
    void Settle();
    void Pose();
    void Call();

    AnimationControllerPtr controller;
    ClipPlayer player;
    const Clip* clip = nullptr;
    double time = 0, fadeTime = 0;
    double heard = 0;     // events up to this time have fired
    uint32_t plays = 0;   // detects that an event handler started another state
    int64_t begunIn = 0;  // frame
    bool isOver = true, isShown = false, wasAsked = false;
};

// Adds an animator to a view template, or hands the controller to the node's skeleton view. Returns false if the
// controller is null.
bool AttachAnimator(Node& view, const AnimationControllerPtr& controller);

}

extern template const Platform::ComponentType& Platform::TypeOf<Platform::Animator>();
