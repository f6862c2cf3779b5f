#include "services/audio/AudioManager.h"

#include <cmath>
#include <string>

#include "config/global/GlobalConfigManager.h"
#include "platform/assets/Assets.h"
#include "platform/time/Routine.h"
#include "services/audio/AudioPlayer.h"

namespace Game {

// "pop" lies in the folder of its kind, "birds/tit" names its own.
SoundPtr AudioManager::LoadAudio(AudioType type, std::string_view name) {
    std::string folder = type == AudioType::MUSIC ? "BGM" : "Sounds";
    if (size_t slash = name.find('/'); slash != name.npos) {
        folder = name.substr(0, slash);
        name = name.substr(slash + 1);
        name = name.substr(0, name.find('/'));
    }
    return Assets::Load<Sound>("Audios/" + folder + "/" + std::string(name));
}

int AudioManager::PlaySound(std::string_view soundName, float volume) {
    SoundPtr clip = LoadAudio(AudioType::SOUND, soundName);
    return clip ? AudioPlayer::Instance().PlaySound(std::move(clip), {.volume = volume}) : -1;
}

float AudioManager::PlaySound(std::string_view soundName, Playback playback) {
    return PlaySound(LoadAudio(AudioType::SOUND, soundName), playback);
}

float AudioManager::PlaySound(SoundId soundId, Playback playback) {
    std::string name = Config::GlobalConfigManager::GetSoundName(static_cast<int>(soundId));
    return name.empty() ? -1 : PlaySound(name, playback);
}

float AudioManager::PlaySound(const SoundPtr& clip, Playback playback) {
    return clip && AudioPlayer::Instance().PlaySound(clip, {.loop = playback == Playback::Loop}) >= 0 ? clip->Length()
                                                                                                      : -1;
}

float AudioManager::PlaySoundByPath(std::string_view path, Playback playback) {
    return PlaySound(Assets::Load<Sound>(path), playback);
}

void AudioManager::StopSoundById(int voice) {
    AudioPlayer::Instance().StopSoundById(voice);
}
void AudioManager::StopAllSound() {
    AudioPlayer::Instance().StopAllSounds();
}

float AudioManager::PlayMusic(SoundId soundId, Playback playback) {
    std::string name = Config::GlobalConfigManager::GetSoundName(static_cast<int>(soundId));
    return name.empty() ? -1 : PlayMusic(name, playback);
}

float AudioManager::PlayMusic(std::string_view musicName, Playback playback) {
    SoundPtr clip = LoadAudio(AudioType::MUSIC, musicName);
    if (!clip) return -1;
    AudioPlayer::Instance().PlayMusic(
        clip, {.loop = playback == Playback::Loop, .persist = true, .fadeInSeconds = 1, .fadeOutSeconds = 1});
    return clip->Length();
}

void AudioManager::StopAllMusic() {
    AudioPlayer::Instance().StopAllMusic();
}
void AudioManager::PauseAllMusic() {
    AudioPlayer::Instance().PauseAllMusic();
}
void AudioManager::ResumeAllMusic() {
    AudioPlayer::Instance().ResumeAllMusic();
}

void AudioManager::SetMusicEnable(bool isEnable) {
    AudioPlayer::Instance().globalMusicVolume = isEnable ? 1 : 0;
}
void AudioManager::SetSoundEnable(bool isEnable) {
    AudioPlayer::Instance().globalSoundsVolume = isEnable ? 1 : 0;
}

// --- The pieces of the day ----------------------------------------------------------------------------------------

namespace {

constexpr SoundId musicIds[] = {SoundId::MusicMorning, SoundId::MusicNoon, SoundId::MusicEvening, SoundId::MusicRain,
                                SoundId::MusicSupper};
constexpr double Silence = 4;

RoutineHandle list;
size_t playIndex = 0;

Routine PlayList() {
    while (true) {
        float length = AudioManager::PlayMusic(musicIds[playIndex]);
        co_await Seconds(Silence + std::floor(length + 0.1));
        playIndex = (playIndex + 1) % std::size(musicIds);
    }
}

}

void AudioMusicLogic::PlayMusic(bool isRest) {
    if (isRest) playIndex = 0;
    list.Stop();
    list = StartShared(PlayList());
}

void AudioMusicLogic::StopMusic() {
    list.Stop();
    AudioManager::StopAllMusic();
}

}
