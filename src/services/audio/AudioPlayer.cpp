#include "services/audio/AudioPlayer.h"

#include <algorithm>

#include "platform/core/Clock.h"
#include "platform/core/Log.h"

namespace Game {

void AudioPlayer::Playing::FadeTo(float value) {
    from = volume;
    target = value;
    fadeTime = 0;
}

void AudioPlayer::Playing::Step(float seconds, float channelVolume) {
    if (volume != target) {
        fadeTime += seconds;
        float length = target < from ? fadeOut : fadeIn;
        volume = length > 0 ? Lerp(from, target, fadeTime / length) : target;
    }
    voice->SetVolume(volume * channelVolume);
    if (stopping && volume == 0) {
        voice->Stop();
        paused = false;
    }
}

int AudioPlayer::Play(Channel& channel, SoundPtr clip, float volume, bool loop, float fadeIn, float fadeOut) {
    if (!clip) Log::Warning("Sound Manager: Audio clip is null, cannot play music");
    Playing playing;
    playing.voice = std::make_unique<Voice>(std::move(clip));
    playing.fadeIn = fadeIn;
    playing.fadeOut = fadeOut;
    playing.FadeTo(volume);
    playing.voice->SetLoop(loop);
    playing.voice->SetVolume(fadeIn > 0 ? 0 : volume);
    playing.voice->Play();
    channel.emplace(nextId, std::move(playing));
    return nextId++;
}

int AudioPlayer::PlayMusic(SoundPtr clip, float volume, bool loop, float fadeInSeconds, float fadeOutSeconds) {
    StopAllMusic();
    int id = Play(music, std::move(clip), volume, loop, fadeInSeconds, fadeOutSeconds);
    if (musicClose) PauseAllMusic();
    return id;
}

int AudioPlayer::PlaySound(SoundPtr clip, float volume, bool loop, float pitch) {
    if (soundClose) return -1;
    int id = Play(sounds, std::move(clip), volume, loop, 0, 0);
    sounds.at(id).voice->SetPitch(pitch);
    return id;
}

void AudioPlayer::StopAllMusic(float fadeOutSeconds) {
    for (auto& [id, playing] : music) {
        if (fadeOutSeconds > 0) playing.fadeOut = fadeOutSeconds;
        playing.stopping = true;
        playing.FadeTo(0);
    }
}

void AudioPlayer::StopAllSounds() {
    sounds.clear();
}
void AudioPlayer::StopSoundById(int id) {
    sounds.erase(id);
}

void AudioPlayer::PauseAllMusic() {
    for (auto& [id, playing] : music) {
        playing.voice->Pause();
        playing.paused = true;
    }
}

void AudioPlayer::ResumeAllMusic() {
    if (musicClose) return;
    for (auto& [id, playing] : music)
        if (std::exchange(playing.paused, false)) playing.voice->Resume();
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

void AudioPlayer::StepChannel(Channel& channel, float channelVolume) {
    auto seconds = static_cast<float>(Clock::UnscaledFrameTime());
    for (auto& [id, playing] : channel) playing.Step(seconds, channelVolume);
    std::erase_if(channel, [](const auto& entry) { return entry.second.IsOver(); });
}

void AudioPlayer::OnFrame() {
    StepChannel(music, musicVolume);
    StepChannel(sounds, soundsVolume);
}

}

template class Framework::Manager<Game::AudioPlayer>;
