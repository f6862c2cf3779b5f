#pragma once
#include <functional>

#include "framework/Game.h"
#include "platform/time/Routine.h"

namespace Game {

// One call, once, after a delay in seconds of game time. It runs with the shared routines: whoever stops those stops
// it.
class TimeScheduler {
public:
    using Task = std::function<void()>;
    static RoutineHandle Schedule(float delay, Task task);
    static void Stop(RoutineHandle handle) { handle.Stop(); }
};
using TimeSheduler = TimeScheduler;

}
