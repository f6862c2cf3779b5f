#include "services/audio/AudioManager.h"

#include "platform/core/Log.h"

namespace Game {

int AudioManager::PlaySound(std::string_view soundName, float) {
    Log::Debug("sound {0}", soundName);
    return -1;
}

}
