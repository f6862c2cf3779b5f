#pragma once
#include "config/global/GlobalConfigManager.h"
#include "platform/device/DeviceSystem.h"

namespace Game::Global {

// Opens the game's page in the store.
inline void OpenAppStore() {
    Platform::DeviceSystem::OpenAddress(Config::GlobalConfigManager::GetGlobal_Config_Number_Value("gpstore_url"));
}

}
