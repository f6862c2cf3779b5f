// An event that nobody hears is raised all the time: it must cost a look-up and no memory.
#include <benchmark/benchmark.h>

#include <atomic>
#include <cstdlib>
#include <new>

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"

namespace {

std::atomic<int64_t> allocations = 0;

}

void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}

namespace Game {

void RaiseUnheardEvent(benchmark::State& state) {
    auto& bus = EventDispatcher::Instance();
    int64_t before = allocations;
    for (auto _ : state) {
        benchmark::DoNotOptimize(bus.DispatchEvent(EventEnum::AddCoin, 5, 7));
        benchmark::DoNotOptimize(bus.DispatchEventImmediately(EventEnum::AddCoin, 5));
    }
    state.counters["allocations"] = static_cast<double>(allocations - before);
}
BENCHMARK(RaiseUnheardEvent);

}
