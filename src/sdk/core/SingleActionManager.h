#pragma once
#include <functional>
#include <string>

namespace Sdk {

class SingleActionManager {
public:
    // Runs the action at once, unless its key is frozen, and freezes the key for so many milliseconds. From any thread.
    static void ExecuteOnceInFreezeTime(const std::string& key, int freezeTime, const std::function<void()>& action);
};

}
