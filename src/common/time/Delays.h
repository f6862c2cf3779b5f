#pragma once
// Delayed calls. New code uses After (platform/time/Timers.h) or a routine; the helpers here are not for new code.
//
//   Start(this, CommonUtils::DelayWork(0.5f, [this] { Refresh(); }));   ends when the view is hidden
//   XUtility::WaitSeconds(0.5f, [] { ... });                            goes on without the view; at once for 0 s
//   After(this, 0.5, [this] { ... });                                   goes on while the view is hidden, ends with it
#include <functional>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"

namespace Game {

namespace CommonUtils {
Routine DelayWork(float delayTime, std::function<void()> action);
Routine DelayWorkFrame(int delayFrame, std::function<void()> action);  // counts the ends of frames; 0 is at once
}

namespace XUtility {
void WaitSeconds(float seconds, Callback<> callback);
void WaitFrames(int frameCount, Callback<> callback);
}

}
