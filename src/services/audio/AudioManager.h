#pragma once
#include <string_view>

#include "framework/Game.h"

namespace Game {

// Sounds and music by the names and numbers that the tables know.
class AudioManager {
public:
    static int PlaySound(std::string_view soundName, float volume = 1);  // the voice, or -1
    static int PlaySound(int soundId);
};

}
