#include "spare/timers/Waits.h"

#include "platform/time/Routine.h"

namespace Game {

Task<> XUtility::WaitSeconds(float seconds) {
    if (seconds > 0) co_await Seconds(seconds);
}

Task<> XUtility::WaitFrames(int frameCount) {
    for (int i = 0; i < frameCount; ++i) co_await EndOfFrame();
}

Task<> XUtility::AddCallBack(Task<> task, Callback<> action) {
    co_await task;
    action();
}

Task<bool> XUtility::AddBoolCallBack(Task<bool> task, Callback<bool> action) {
    bool result = co_await task;
    action(result);
    co_return result;
}

Tween CommonUtils::DelayedCall(float delay, Callback<> callback, ClockKind clock) {
    return Tween::Delayed(delay, std::move(callback)).SetClock(clock);
}

void CommonUtils::TransformDelayWork(Node& node, float delayTime, Callback<> action) {
    Tween::Scale(node, 1, delayTime).OnEnd(std::move(action));
}

}
