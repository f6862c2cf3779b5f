#include "spare/timers/TimeScheduler.h"

namespace Game {

namespace {

Routine CallLater(float delay, TimeScheduler::Task task) {
    co_await Seconds(delay);
    task();
}

}

RoutineHandle TimeScheduler::Schedule(float delay, Task task) {
    return StartShared(CallLater(delay, std::move(task)));
}

}
