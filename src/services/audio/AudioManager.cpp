#include "services/audio/AudioManager.h"

#include "config/global/GlobalConfigManager.h"
#include "platform/core/Log.h"

namespace Game {

int AudioManager::PlaySound(std::string_view soundName, float) {
    Log::Debug("sound {0}", soundName);
    return -1;
}

int AudioManager::PlaySound(int soundId) {
    std::string name = Config::GlobalConfigManager::GetSoundName(soundId);
    return name.empty() ? -1 : PlaySound(name);
}

}
