#pragma once
#include "framework/Game.h"

namespace Game {

// The player's switches for music, sounds and vibration. They outlast the program from the moment they are turned.
class SettingManager {
public:
    static void Init();  // at start-up: tells the audio player

    static bool MusicClose();
    static void SetMusicClose(bool closed);
    static bool SoundClose();
    static void SetSoundClose(bool closed);
    static bool ShakeClose();  // on Android, until the player wants vibration
    static void SetShakeClose(bool closed);
};

// Short pulses under the finger, unless the player has switched them off.
class ShakeManager {
public:
    static void ShakeLight();      // something happened on the board
    static void ShakeSelection();  // the play button
    static void ShakeMedium();     // rewards
};

}
