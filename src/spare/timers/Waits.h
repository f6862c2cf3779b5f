#pragma once
// Waits as tasks, and callbacks at the end of a task. Inside a routine `co_await Seconds(1)` is simpler.
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/time/Task.h"
#include "platform/time/Tween.h"

namespace Game {

namespace XUtility {
// With nothing to wait for, the task is already complete.
Task<> WaitSeconds(float seconds);
Task<> WaitFrames(int frameCount);
// The action does not run if the task fails.
Task<> AddCallBack(Task<> task, Callback<> action);
Task<bool> AddBoolCallBack(Task<bool> task, Callback<bool> action);
}

namespace CommonUtils {
// The call is a tween, so it can be killed, and a sweep of all tweens completes it.
Tween DelayedCall(float delay, Callback<> callback, ClockKind clock = ClockKind::Game);
void TransformDelayWork(Node& node, float delayTime, Callback<> action);  // scales the node to 1 meanwhile
}

}
