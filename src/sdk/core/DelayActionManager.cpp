#include "sdk/core/DelayActionManager.h"

#include <unordered_map>

#include "platform/core/Threads.h"
#include "platform/time/Timers.h"

namespace Sdk {

namespace {

// Main thread only.
std::unordered_map<std::string, Platform::TimerHandle>& Pending() {
    static std::unordered_map<std::string, Platform::TimerHandle> pending;
    return pending;
}

}

void DelayActionManager::DebounceInMainThread(std::string key, int timeMs, std::function<void()> action) {
    if (!action || key.empty()) return;
    if (timeMs < 1) return action();
    Platform::RunOnMain([key = std::move(key), timeMs, action = std::move(action)] {
        Platform::TimerHandle& timer = Pending()[key];
        timer.Cancel();
        auto run = [key, action] {
            Pending().erase(key);
            action();
        };
        timer = Platform::After(nullptr, timeMs / 1000.0, run, Platform::ClockKind::Real);
    });
}

}
