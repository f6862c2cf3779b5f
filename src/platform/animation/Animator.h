#pragma once
#include <string>
#include <string_view>

#include "platform/animation/AnimationController.h"
#include "platform/animation/ClipPlayer.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"

namespace Platform {

// Components beside an animator that hear the calls written in its clips, such as "OnAnimationFinished".
class AnimationCallReceiver {
public:
    virtual void OnAnimationCall(const std::string& name) = 0;

protected:
    ~AnimationCallReceiver() = default;
};

// Plays the states of a controller on its node and the nodes below. Each time it shows it begins anew with the first
// state. It tells nobody when a state ends: ask for its length, or let the clip call.
class Animator : public Component {
public:
    Animator() = default;
    Animator(const Animator& other);

    const AnimationControllerPtr& Controller() const { return controller; }
    void SetController(AnimationControllerPtr value);

    // At once from the beginning, or from a share of its length. An unknown state plays nothing and answers false.
    bool Play(std::string_view state, float share = 0);
    bool CrossFade(std::string_view state, float seconds);
    void Advance(double seconds);  // 0: raises the calls at the very beginning

    bool HasState(std::string_view state) const { return controller && controller->Find(state); }
    const std::string& CurrentState() const;  // "" without one
    float CurrentLength() const { return clip ? clip->length : 0; }
    float ClipLength(std::string_view name) const;  // 1 when unknown

    float speed = 1;
    ClockKind clock = ClockKind::Game;

    void OnShow() override;
    void OnHide() override;
    void OnFrame() override;

private:
    bool Begin(const Clip* next, double from, double fade);
    void Pose();
    void Call();

    AnimationControllerPtr controller;
    ClipPlayer player;
    const Clip* clip = nullptr;
    double time = 0, fadeTime = 0;
    double heard = 0;     // until when calls were raised
    uint32_t plays = 0;   // counts what was played, to notice when a call plays something else
    int64_t begunIn = 0;  // frame
    bool isOver = true, isShown = false, wasAsked = false;
};

// For views: gives the node an animator with that controller, to run in copies; a figure takes it as its animations.
// False when there is no such controller.
bool AttachAnimator(Node& view, const AnimationControllerPtr& controller);

}
