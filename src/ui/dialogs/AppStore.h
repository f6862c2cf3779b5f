#pragma once
#include <string>

#include "config/global/GlobalConfigManager.h"
#include "platform/core/Log.h"
#include "platform/device/DeviceSystem.h"

namespace Game::Global {

// Opens the game's page in the store.
inline void OpenAppStore() {
    const std::string url = Config::GlobalConfigManager::GetGlobal_Config_Number_Value("gpstore_url");
    if (url.empty()) Platform::Log::Warning("google play store url is empty.not config key:gpstore_url,value=");
    Platform::DeviceSystem::OpenAddress(url);
}

}
