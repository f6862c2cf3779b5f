#include "sdk/core/SingleActionManager.h"

#include <map>
#include <mutex>

#include "framework/Singleton.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"

namespace Sdk {

namespace {

struct FrozenKeys : Framework::Singleton<FrozenKeys> {
    std::mutex mutex;
    std::map<std::string, int64_t> until;
};

}

void SingleActionManager::ExecuteOnceInFreezeTime(const std::string& key, int freezeTime,
                                                  const std::function<void()>& action) {
    if (!action || key.empty()) return;
    {
        FrozenKeys& frozen = FrozenKeys::Instance();
        std::lock_guard lock(frozen.mutex);
        int64_t now = Platform::Clock::DeviceMs();
        std::erase_if(frozen.until, [now](const auto& entry) { return now >= entry.second; });
        if (frozen.until.contains(key)) return Platform::Log::Info("SingleActionManager: Task is frozen: key {0}", key);
        if (freezeTime > 0) frozen.until[key] = now + freezeTime;
    }
    action();
}

}
