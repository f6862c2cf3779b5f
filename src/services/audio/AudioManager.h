#pragma once
// Sounds and music by the numbers of the sound table or by their names. Answers are lengths in seconds, or -1 when
// nothing plays.
//   AudioManager::PlaySound("sfx_button_m");
//   AudioManager::PlayMusic(31, true);
#include <string_view>

#include "framework/Game.h"
#include "platform/audio/Sound.h"

namespace Game {

class AudioManager {
public:
    static int PlaySound(std::string_view soundName, float volume = 1);  // answers with the voice for StopSoundById
    static float PlaySound(int soundId, bool loop = false);
    static float PlaySoundByPath(std::string_view path, bool loop = false);
    static void StopSoundById(int voice);
    static void StopAllSound();

    static float PlayMusic(int soundId, bool loop = false);
    static float PlayMusic(std::string_view musicName, bool loop = true);
    static void StopAllMusic();
    static void PauseAllMusic();
    static void ResumeAllMusic();

private:
    enum class Kind { Music, Sound };
    static SoundPtr LoadAudio(Kind kind, std::string_view name);
};

// Plays the pieces of the day one after another, with a short silence between them.
class AudioMusicLogic {
public:
    static void PlayMusic(bool isRest = true);
    static void StopMusic();
};

}
