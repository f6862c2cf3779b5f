#include "spare/timers/DelayAction.h"

namespace Game {

void DelayAction::Debounce(const std::string& key, int timeMs, Callback<> action) {
    DelayAction& self = Instance();
    Burst& burst = self.debounced.try_emplace(key, Burst{timeMs, std::move(action)}).first->second;
    burst.timer.Cancel();
    auto run = [&self, key] { self.debounced.extract(key).mapped().action(); };
    burst.timer = After(&self, burst.timeMs / 1000.0, run, ClockKind::Real);
}

void DelayAction::Throttle(const std::string& key, int timeMs, Callback<> action) {
    DelayAction& self = Instance();
    if (self.throttled.contains(key)) return;
    self.throttled[key] = After(
        &self, timeMs / 1000.0, [&self, key] { self.throttled.erase(key); }, ClockKind::Real);
    action();
}

void DelayAction::Debounce(const std::string& key, int timeMs, Invoker invoker, Callback<> action) {
    Debounce(key, timeMs, Unowned([invoker, action] { InvokeAction(action, invoker); }));
}

void DelayAction::Throttle(const std::string& key, int timeMs, Invoker invoker, Callback<> action) {
    Throttle(key, timeMs, Unowned([invoker, action] { InvokeAction(action, invoker); }));
}

}
