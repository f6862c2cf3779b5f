#pragma once
#include <string>

#include "platform/core/Callback.h"

namespace Sdk {

class DelayActionManager {
public:
    // Runs the action on the main thread after `timeMs`. A newer action with the same key replaces it and restarts the
    // delay. Any thread may call this; with a delay below 1 the action runs at once on that thread.
    static void DebounceInMainThread(std::string key, int timeMs, Platform::Callback<> action);
};

}
