#include "sdk/core/SingleActionManager.h"

#include <map>
#include <mutex>

#include "platform/core/Clock.h"
#include "platform/core/Log.h"

namespace Sdk {

void SingleActionManager::ExecuteOnceInFreezeTime(const std::string& key, int freezeTime,
                                                  const std::function<void()>& action) {
    static std::mutex mutex;
    static std::map<std::string, int64_t> frozenUntil;
    if (!action || key.empty()) return;
    {
        std::lock_guard lock(mutex);
        int64_t now = Platform::Clock::DeviceMs();
        std::erase_if(frozenUntil, [now](const auto& entry) { return now >= entry.second; });
        if (frozenUntil.contains(key)) return Platform::Log::Info("SingleActionManager: Task is frozen: key {0}", key);
        if (freezeTime > 0) frozenUntil[key] = now + freezeTime;
    }
    action();
}

}
