#include "services/audio/PlayingAudio.h"

#include <algorithm>
#include <utility>

#include "platform/core/Math.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Node.h"

namespace Game {

PlayingAudio::PlayingAudio(int id, SoundPtr clip, const AudioOptions& initial)
    : audioID(id), options(initial), voice(std::move(clip)), isPositional(bool(initial.source)) {
    voice.SetLoop(options.loop);
    voice.SetPitch(options.pitch);
}

void PlayingAudio::Play(float targetVolume) {
    paused = stopping = false;
    SetVolume(targetVolume);
    voice.Play();
}

void PlayingAudio::Stop() {
    SetVolume(0);
    stopping = true;
}

void PlayingAudio::Pause() {
    voice.Pause();
    paused = true;
}

void PlayingAudio::Resume() {
    if (std::exchange(paused, false)) voice.Resume();
}

void PlayingAudio::SetVolume(float value, std::optional<float> seconds, std::optional<float> start) {
    target = std::clamp(value, 0.f, 1.f);
    volume = from = start.value_or(volume);
    fadeSeconds = seconds;
    fadeTime = 0;
}

void PlayingAudio::UpdateFade(float seconds, float channelVolume) {
    if (isPositional && !options.source) {  // It ends with its node.
        voice.Stop();
        stopping = paused = false;
        return;
    }
    activated = activated || seconds > 0;
    if (options.fadeOutSeconds > 0 && !options.loop && !stopping && voice.Left() < options.fadeOutSeconds) Stop();
    if (volume != target) {
        fadeTime += seconds;
        float length = fadeSeconds.value_or(target < from ? options.fadeOutSeconds : options.fadeInSeconds);
        volume = fadeTime < length ? Lerp(from, target, fadeTime / length) : target;
    }
    heardVolume = volume * channelVolume * Attenuation();
    voice.SetVolume(heardVolume);
    if (stopping && volume == 0) {
        voice.Stop();
        stopping = paused = false;
    }
}

float PlayingAudio::Attenuation() const {
    const Camera* listener = options.source ? Camera::Main() : nullptr;
    if (!listener) return 1;
    float distance = std::min((options.source->Position() - listener->GetNode().Position()).Length(), maxDistance);
    return distance > minDistance ? minDistance / distance : 1;
}

}
