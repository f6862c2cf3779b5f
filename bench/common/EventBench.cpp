// An event that nobody hears is raised all the time: it must cost a look-up and no memory.
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"

namespace Game {

void RaiseUnheardEvent(benchmark::State& state) {
    auto& bus = EventDispatcher::Instance();
    int64_t before = AllocationCount();
    for (auto _ : state) {
        benchmark::DoNotOptimize(bus.DispatchEvent(EventEnum::AddCoin, 5, 7));
        benchmark::DoNotOptimize(bus.DispatchEventImmediately(EventEnum::AddCoin, 5));
    }
    state.counters["allocations"] = static_cast<double>(AllocationCount() - before);
}
BENCHMARK(RaiseUnheardEvent);

}
