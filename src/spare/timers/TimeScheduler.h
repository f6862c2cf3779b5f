#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"

namespace Game {

// Not for new code: use After.
// Calls a task once after a delay in seconds of game time. It is a shared routine, so stopping those cancels it.
class TimeScheduler {
public:
    using Task = Callback<>;
    static RoutineHandle Schedule(float delay, Task task);
    static void Stop(RoutineHandle handle) { handle.Stop(); }
};
using TimeSheduler = TimeScheduler;

}
