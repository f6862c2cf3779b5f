/*
 * Turns a table id, a name or a path into a loaded clip and hands it to AudioPlayer, which does
 * the playing. The overloads feed one another: an id becomes a name, a name becomes a clip, and a
 * step that yields nothing ends the chain with -1. Sounds played once by id or name also pass
 * through Repetitions, which remembers earlier plays by name and varies pitch or volume. Loops,
 * ready clips and paths skip that variation, and music gets fades instead.
 */
#include "services/audio/AudioManager.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>

#include "config/global/GlobalConfigManager.h"
#include "framework/Singleton.h"
#include "platform/assets/Assets.h"
#include "platform/core/Clock.h"
#include "sdk/asset/PathManager.h"
#include "services/audio/AudioPlayer.h"

namespace Game {

namespace {

constexpr float changeSeconds = 1, endingSeconds = 3;  // a piece gives way to another one faster than it ends by itself

// The same sound again and again tires the ear. So wood changes its pitch a little from one time to the next, other
// sounds their volume, and what arrives at a counter in a row climbs by a tone each.
class Repetitions : public Singleton<Repetitions> {
public:
    // Each call can move the sound's row on, so it belongs after the check that there is a clip to
    // play, as in PlaySound.
    AudioOptions Next(std::string_view sound, float volume) {
        constexpr double pause = 0.6;  // begins a new row
        constexpr std::string_view wood[] = {"select", "pop", "sfx_button_m"};
        constexpr std::string_view arriving[] = {"coin", "star", "energy", "gem"};
        // Both lists begin with 1, so the first play of a sound is unchanged.
        constexpr float nearPitches[] = {1, 1.05f, 0.97f, 1.02f, 0.95f}, volumes[] = {1, 0.85f, 0.93f};
        constexpr float scale[] = {0, 2, 4, 7, 9};  // in semitones

        auto& [times, lastTime] = rows.try_emplace(std::string(sound)).first->second;
        const double now = Clock::RealTime();
        const bool isArriving = std::ranges::count(arriving, sound) > 0;
        // The pause counts from the previous arrival, not from the start of the row. Coins at
        // 10.0, 10.5 and 11.0 seconds climb through 0, 2 and 4 semitones, and one at 11.7 starts
        // again at 0. Other sounds keep cycling however long the gap.
        if (isArriving && now > lastTime + pause) times = 0;
        const size_t index = times;
        if (now > lastTime) ++times;  // of those that begin together, one is heard
        lastTime = now;
        // Twelve semitones double the pitch, so the fourth coin in a row plays at 2^(7/12), about
        // 1.5. From the fifth on the cap on the index holds the pitch at 9 semitones, about 1.68.
        if (isArriving)
            return {.volume = volume, .pitch = std::exp2(scale[std::min(index, std::size(scale) - 1)] / 12)};
        if (std::ranges::count(wood, sound) > 0)
            return {.volume = volume, .pitch = nearPitches[index % std::size(nearPitches)]};
        return {.volume = volume * volumes[index % std::size(volumes)]};
    }

private:
    struct Row {
        size_t times = 0;
        // Below zero, so that a first play at clock reading 0 still counts as a later one.
        double lastTime = -1;
    };
    std::map<std::string, Row, std::less<>> rows;  // by sound
};

}

SoundPtr AudioManager::LoadAudio(AudioType type, std::string_view name) {
    return Assets::Load<Sound>(PathManager::AudioPath(type == AudioType::MUSIC ? "BGM" : "Sounds", name));
}

int AudioManager::PlaySound(std::string_view soundName, float volume) {
    SoundPtr clip = LoadAudio(AudioType::SOUND, soundName);
    return clip ? AudioPlayer::Instance().PlaySound(std::move(clip), Repetitions::Instance().Next(soundName, volume))
                : -1;
}

float AudioManager::PlaySound(std::string_view soundName, Playback playback) {
    SoundPtr clip = LoadAudio(AudioType::SOUND, soundName);
    if (playback == Playback::Loop) return PlaySound(clip, playback);
    // Voice 0 is a valid result, hence the comparison with >= 0. The length is the clip's own,
    // whatever pitch was chosen.
    return clip && PlaySound(soundName) >= 0 ? clip->Length() : -1;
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

// `voice` comes from the PlaySound overload that takes a volume; the others return a length, which
// must not be passed here.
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
    const bool loops = playback == Playback::Loop;
    // A piece played once fades in over 1 second and out over 3, a looped one takes 1 second for
    // both.
    AudioPlayer::Instance().PlayMusic(clip,
                                      {.loop = loops,
                                       .persist = true,
                                       .fadeInSeconds = changeSeconds,
                                       .fadeOutSeconds = loops ? changeSeconds : endingSeconds},
                                      changeSeconds);
    return clip->Length();
}

void AudioManager::StopAllMusic() {
    AudioPlayer::Instance().StopAllMusic(changeSeconds);
}
void AudioManager::PauseAllMusic() {
    AudioPlayer::Instance().PauseAllMusic();
}
void AudioManager::ResumeAllMusic() {
    AudioPlayer::Instance().ResumeAllMusic();
}

// Overwrites the volume of all music with 1 or 0, so a level in between is lost. No piece is
// stopped or started here.
void AudioManager::SetMusicEnable(bool isEnable) {
    AudioPlayer::Instance().globalMusicVolume = isEnable ? 1 : 0;
}
void AudioManager::SetSoundEnable(bool isEnable) {
    AudioPlayer::Instance().globalSoundsVolume = isEnable ? 1 : 0;
}

}
