#pragma once
#include <functional>
#include <string>

namespace Sdk {

class DelayActionManager {
public:
    // Runs the action on the main thread after so many milliseconds, unless the same key comes again before: then only
    // the newer action runs, and its time begins anew. Below 1 it runs at once, where it is asked for. From any thread.
    static void DebounceInMainThread(std::string key, int timeMs, std::function<void()> action);
};

}
