#pragma once
#include <functional>
#include <optional>
#include <utility>

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Game {

enum class RollerState { Idle, BounceUp, AddSpeed, Loop, ReduceSpeed, BounceBack, Stop };

// One phase of a spin, as a function of time. A RollerController owns it. Times are seconds and angles are degrees.
class RollerStateDealClass {
public:
    using RotationFunc = std::function<float(float timeInState)>;  // returns the rotation added since the phase began
    using DurationFunc = std::function<float(const RollerStateDealClass&)>;

    // An empty function counts as one that returns 0.
    explicit RollerStateDealClass(RollerState state, RotationFunc rotation = {}, DurationFunc duration = {},
                                  Callback<> start = {}, Callback<> finish = {})
        : rollerState(state),
          getStateChangeRotation(std::move(rotation)),
          getStateUsingTime(std::move(duration)),
          startCallback(std::move(start)),
          finishCallback(std::move(finish)) {}
    virtual ~RollerStateDealClass() = default;

    // Begins the phase where the one before it ended.
    virtual void SetLastStateInfo(float endTime, float endRotation);
    // Writes the rotation at that time of the spin. Returns the time at which the phase ended, if it has.
    virtual std::optional<float> GetRotation(float spinTime, float& rotation);
    float stateUsingTime() const { return getStateUsingTime ? getStateUsingTime(*this) : 0; }

    void ReplaceRotationFunc(RotationFunc function) { getStateChangeRotation = std::move(function); }
    void ReplaceDurationFunc(DurationFunc function) { getStateUsingTime = std::move(function); }
    void ReplaceStartCallback(Callback<> callback) { startCallback = std::move(callback); }
    void ReplaceFinishCallback(Callback<> callback) { finishCallback = std::move(callback); }

    RollerState rollerState;
    float stateDuration = 0;  // the time spent in the phase so far
    float lastEndTime = 0, lastEndRotation = 0;

private:
    RotationFunc getStateChangeRotation;
    DurationFunc getStateUsingTime;
    Callback<> startCallback, finishCallback;
};

}
