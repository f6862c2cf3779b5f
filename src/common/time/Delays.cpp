/*
 * Runs a callback after some seconds or frames; the Wait functions start the DelayWork routines as
 * shared ones.
 */
#include "common/time/Delays.h"

namespace Game {

Routine CommonUtils::DelayWork(float delayTime, std::function<void()> action) {
    if (!action) co_return;
    co_await Seconds(delayTime);
    action();
}

Routine CommonUtils::DelayWorkFrame(int delayFrame, std::function<void()> action) {
    if (!action) co_return;
    for (int i = 0; i < delayFrame; ++i) co_await EndOfFrame();
    action();
}

// Without a positive delay the callback has already run when this returns.
void XUtility::WaitSeconds(float seconds, Callback<> callback) {
    if (seconds > 0)
        StartShared(CommonUtils::DelayWork(seconds, std::move(callback)));
    else
        callback();
}

void XUtility::WaitFrames(int frameCount, Callback<> callback) {
    StartShared(CommonUtils::DelayWorkFrame(frameCount, std::move(callback)));
}

}
