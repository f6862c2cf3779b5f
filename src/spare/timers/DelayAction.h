#pragma once
// Debounces and throttles actions by key, in real time on the main thread.
#include <map>
#include <string>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/core/Callback.h"
#include "platform/time/Timers.h"

namespace Game {

class DelayAction : public Singleton<DelayAction> {
public:
    // Decides where an action runs. It must have run the action when it returns. Without one the action runs directly.
    using Invoker = Callback<const Callback<>&>;

    // Runs the first action of a burst once, when its key has been quiet for the first call's `timeMs`.
    static void Debounce(const std::string& key, int timeMs, Callback<> action);
    // Runs the action at once, and drops further calls with that key for `timeMs`.
    static void Throttle(const std::string& key, int timeMs, Callback<> action);
    static void Debounce(const std::string& key, int timeMs, Invoker invoker, Callback<> action);
    static void Throttle(const std::string& key, int timeMs, Invoker invoker, Callback<> action);
    static void InvokeAction(const Callback<>& action, const Invoker& invoker) { invoker ? invoker(action) : action(); }

private:
    struct Burst {
        int timeMs;
        Callback<> action;
        TimerHandle timer;
    };
    std::map<std::string, Burst> debounced;
    std::map<std::string, TimerHandle> throttled;
};

}
