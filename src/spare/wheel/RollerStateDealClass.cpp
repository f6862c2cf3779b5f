#include "spare/wheel/RollerStateDealClass.h"

#include <algorithm>

namespace Game {

void RollerStateDealClass::SetLastStateInfo(float endTime, float endRotation) {
    lastEndTime = endTime;
    lastEndRotation = endRotation;
    stateDuration = 0;
    startCallback();
}

std::optional<float> RollerStateDealClass::GetRotation(float spinTime, float& rotation) {
    stateDuration = spinTime - lastEndTime;
    const float length = stateUsingTime();
    rotation = lastEndRotation + (getStateChangeRotation ? getStateChangeRotation(std::min(stateDuration, length)) : 0);
    if (stateDuration <= length) return std::nullopt;
    finishCallback();
    return lastEndTime + length;
}

}
