#pragma once
#include <memory>
#include <vector>

#include "platform/scene/Node.h"
#include "platform/time/Task.h"
#include "spare/timers/SimpleUpdater.h"
#include "spare/wheel/RollerStateDealClass.h"

namespace Game {

// The tuning of a spin, in seconds and degrees.
struct RollerControllerConfig {
    float addSpeedTime = 1.5f;
    float loopSpeed = 1000;
    float reduceSpeedTime = 4;
    float leastLoopSpeedTime = 0;
    float bonuceBackRotation = 15;  // the wheel overshoots by this much and turns back
    float bounceBackTime = 0.3f;
};

// Turns a node clockwise: it speeds up, runs until the result is known, slows down and bounces back onto the result.
// A controller serves one spin, which stops if the controller is destroyed.
class RollerController : public Object {
public:
    using State = RollerStateDealClass;

    RollerController(Node& roller, const RollerControllerConfig& config);
    RollerController(const RollerController&) = delete;

    Task<bool> StartRolling();
    void SetResult(float rotation);  // may come before or during the spin
    void StopRolling();              // completes the task of the spin
    // The callback gets the speed of each frame as a fraction of `loopSpeed`.
    void BindUpdateSpeedProgress(Callback<float> action) { updateSpeedProgress = std::move(action); }

    // `index` counts among the phases of that kind.
    State* GetState(RollerState kind, int index = 0);
    bool ReplaceState(RollerState kind, std::unique_ptr<State> state, int index = 0);

protected:
    // The phases are built on first use, because a constructor could not reach an override.
    virtual void BuildRollerStateList();

    RollerControllerConfig config;
    std::vector<std::unique_ptr<State>> usingRollerStateList;

private:
    std::unique_ptr<State>* FindState(RollerState kind, int index);
    float LoopDuration(const State& loop);
    void Update(SimpleUpdater& updater);

    Ref<Node> roller;
    float initRotation, reduceSpeedRotation;
    bool receiveData = false;
    float resultRotation = 0;            // where the slow-down must end
    std::optional<float> loopSpeedTime;  // fixed once the result is known
    size_t stateIndex = 0;
    float lastRotation = 0, lastAccumulateTime = 0;
    Callback<float> updateSpeedProgress;
    std::unique_ptr<SimpleUpdater> frames;
    TaskSource<bool> rollingTask;
};

}
