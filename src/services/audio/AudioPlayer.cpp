#include "services/audio/AudioPlayer.h"

#include <algorithm>
#include <utility>

#include "platform/core/Clock.h"
#include "platform/core/Log.h"

namespace Game {

int AudioPlayer::Play(Channel& channel, SoundPtr clip, const AudioOptions& options) {
    if (!clip) Log::Warning("Sound Manager: Audio clip is null, cannot play music");
    int id = nextId++;
    PlayingAudio& audio = channel.try_emplace(id, id, std::move(clip), options).first->second;
    audio.SetVolume(options.volume);
    audio.UpdateFade(0, VolumeOf(channel));  // without a fade it is heard from its first sample
    audio.Play();
    return id;
}

int AudioPlayer::PlayMusic(SoundPtr clip, const AudioOptions& options, float currentMusicFadeOutSeconds) {
    const PlayingAudio* same = ignoreDuplicateMusic ? Find(music, clip) : nullptr;
    if (same && !same->IsStopping()) return same->audioID;
    StopAllMusic(currentMusicFadeOutSeconds);
    int id = Play(music, std::move(clip), options);
    if (isMusicPaused) PauseAllMusic();
    return id;
}

int AudioPlayer::PlaySound(SoundPtr clip, const AudioOptions& options) {
    if (soundClose) return -1;
    const PlayingAudio* same = ignoreDuplicateSounds ? Find(sounds, clip) : nullptr;
    if (same) return same->audioID;
    // Three orders that get ready in one frame would ring three times as loud: only one of them is heard.
    bool isHeard = options.loop || options.source || std::ranges::none_of(sounds, [&](const auto& entry) {
                       return entry.second.Clip() == clip && !entry.second.IsActivated();
                   });
    AudioOptions own = options;
    if (!isHeard) own.volume = 0;
    return Play(sounds, std::move(clip), own);
}

void AudioPlayer::StopAllMusic(float fadeOutSeconds) {
    for (auto& [id, audio] : music) {
        if (fadeOutSeconds > 0) audio.options.fadeOutSeconds = fadeOutSeconds;
        audio.Stop();
    }
}

void AudioPlayer::PauseAllMusic() {
    isMusicPaused = true;
    for (auto& [id, audio] : music) audio.Pause();
}

void AudioPlayer::PauseAllSounds() {
    for (auto& [id, audio] : sounds) audio.Pause();
}

void AudioPlayer::ResumeAllMusic() {
    if (musicClose) return;
    isMusicPaused = false;
    for (auto& [id, audio] : music) audio.Resume();
}

void AudioPlayer::ResumeAllSounds() {
    for (auto& [id, audio] : sounds) audio.Resume();
}

void AudioPlayer::OnSceneLoaded() {
    std::erase_if(music, [](const auto& entry) { return !entry.second.options.persist && entry.second.IsActivated(); });
    StopAllSounds();
}

PlayingAudio* AudioPlayer::Find(Channel& channel, int id) {
    auto found = channel.find(id);
    return found == channel.end() ? nullptr : &found->second;
}

PlayingAudio* AudioPlayer::Find(Channel& channel, const SoundPtr& clip) {
    for (auto& [id, audio] : channel)
        if (audio.Clip() == clip) return &audio;
    return nullptr;
}

bool AudioPlayer::HasSoundSince(int id, std::span<const std::string_view> otherThan) const {
    return std::any_of(sounds.lower_bound(id), sounds.end(), [&](const auto& entry) {
        const SoundPtr& clip = entry.second.Clip();
        return clip && !std::ranges::count(otherThan, clip->Name());
    });
}

bool AudioPlayer::AnyMusicPlaying() const {
    return std::ranges::any_of(music, [](const auto& entry) { return entry.second.IsPlaying(); });
}

SoundPtr AudioPlayer::CurrentMusic() const {
    return music.empty() ? nullptr : music.rbegin()->second.Clip();
}

void AudioPlayer::SetMusicClose(bool closed) {
    musicClose = closed;
    if (closed)
        PauseAllMusic();
    else
        ResumeAllMusic();
}

void AudioPlayer::SetSoundClose(bool closed) {
    soundClose = closed;
    if (closed) StopAllSounds();
}

float AudioPlayer::VolumeOf(const Channel& channel) const {
    return globalVolume * (&channel == &music ? globalMusicVolume : globalSoundsVolume);
}

// Nobody would end a looping sound in the background. The others may ring out; GamePauseManager sees to the music.
void AudioPlayer::OnPause(bool paused) {
    for (auto& [id, audio] : sounds)
        if (audio.options.loop) paused ? audio.Pause() : audio.Resume();
}

void AudioPlayer::OnFrame() {
    auto seconds = static_cast<float>(Clock::UnscaledFrameTime());
    for (Channel* channel : {&music, &sounds}) {
        for (auto& [id, audio] : *channel) audio.UpdateFade(seconds, VolumeOf(*channel));
        std::erase_if(*channel,
                      [](const auto& entry) { return !entry.second.IsPaused() && !entry.second.IsPlaying(); });
    }
}

}

template class Framework::Manager<Game::AudioPlayer>;
