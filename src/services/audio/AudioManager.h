#pragma once
// Plays sounds and music by their row of the sound table or by name. Unless noted, the functions return the length in
// seconds, or -1 when nothing plays.
//
//   AudioManager::PlaySound(SoundId::Produce);
//   AudioManager::PlaySound("sfx_button_m");
//   AudioManager::PlayMusic(SoundId::MusicBoard, Playback::Loop);
#include <concepts>
#include <string_view>

#include "framework/Game.h"
#include "platform/audio/Sound.h"
#include "services/audio/SoundId.h"

namespace Game {

enum class AudioType { MUSIC, SOUND };
enum class Playback { Once, Loop };

class AudioManager {
public:
    static int PlaySound(std::string_view soundName, float volume = 1);  // returns the voice for StopSoundById
    static float PlaySound(std::string_view soundName, Playback playback);
    template <std::same_as<bool> Loop>
    static void PlaySound(std::string_view soundName, Loop) = delete;  // it would pass for a volume
    static float PlaySound(SoundId soundId, Playback playback = Playback::Once);
    static float PlaySound(const SoundPtr& clip, Playback playback = Playback::Once);
    static float PlaySoundByPath(std::string_view path, Playback playback = Playback::Once);
    static void StopSoundById(int voice);
    static void StopAllSound();

    static float PlayMusic(SoundId soundId, Playback playback = Playback::Once);
    static float PlayMusic(std::string_view musicName, Playback playback = Playback::Loop);
    static void StopAllMusic();
    static void PauseAllMusic();
    static void ResumeAllMusic();

    // These turn a channel's volume up or down. The player's switches are those of SettingManager.
    static void SetMusicEnable(bool isEnable);
    static void SetSoundEnable(bool isEnable);

    static SoundPtr LoadAudio(AudioType type, std::string_view name);  // null if there is no such clip
};

}
