#include "sdk/core/DelayActionManager.h"

#include <unordered_map>

#include "framework/Singleton.h"
#include "platform/core/Threads.h"
#include "platform/time/Timers.h"

namespace Sdk {

namespace {

// Only the main thread uses this.
struct PendingActions : Framework::Singleton<PendingActions> {
    std::unordered_map<std::string, Platform::TimerHandle> timers;
};

}

void DelayActionManager::DebounceInMainThread(std::string key, int timeMs, Platform::Callback<> action) {
    if (!action || key.empty()) return;
    if (timeMs < 1) return action();
    Platform::RunOnMain([key = std::move(key), timeMs, action = std::move(action)] {
        Platform::TimerHandle& timer = PendingActions::Instance().timers[key];
        timer.Cancel();
        auto run = [key, action] {
            PendingActions::Instance().timers.erase(key);
            action();
        };
        timer = Platform::After(&PendingActions::Instance(), timeMs / 1000.0, run, Platform::ClockKind::Real);
    });
}

}
