#pragma once
#include <optional>

#include "framework/Game.h"
#include "platform/audio/Audio.h"
#include "platform/core/Object.h"

namespace Platform {
class Node;
}

namespace Game {

struct AudioOptions {
    float volume = 1;
    bool loop = false;
    bool persist = false;  // music only: it goes on when a scene is loaded
    float fadeInSeconds = 0, fadeOutSeconds = 0;
    float pitch = 1;
    Ref<Node> source;  // with a node, it gets quieter the further that is from the main camera
};

// One clip that AudioPlayer plays, with its own fade. The player drops it in the frame in which it has ended.
class PlayingAudio {
public:
    PlayingAudio(int id, SoundPtr clip, const AudioOptions& initial);

    // Both start the clip from its beginning and fade to the volume.
    void Play() { Play(options.volume); }
    void Play(float targetVolume);
    void Stop();  // fades out first
    void Pause();
    void Resume();

    // Fades in `seconds`, or in the usual time, from `start` or from the present volume.
    void SetVolume(float value, std::optional<float> seconds = {}, std::optional<float> start = {});
    void SetPitch(float pitch) { voice.SetPitch(pitch); }
    // The volume is full up to the minimum distance, and falls no further beyond the maximum. Both are world units.
    void Set3DMinDistance(float min) { minDistance = min; }
    void Set3DMaxDistance(float max) { maxDistance = max; }
    void Set3DDistances(float min, float max) { minDistance = min, maxDistance = max; }
    void UpdateFade(float seconds, float channelVolume);

    const SoundPtr& Clip() const { return voice.Clip(); }
    float HeardVolume() const { return heardVolume; }  // with the channel's volume and the distance
    bool IsPlaying() const { return voice.IsPlaying(); }
    bool IsPaused() const { return paused; }
    bool IsStopping() const { return stopping; }
    bool IsActivated() const { return activated; }  // it has had a frame

    const int audioID;
    AudioOptions options;

private:
    float Attenuation() const;

    Voice voice;
    float volume = 0, target = 0, from = 0, fadeTime = 0, heardVolume = 0;
    std::optional<float> fadeSeconds;  // of the fade under way, if it has a length of its own
    float minDistance = 1, maxDistance = 500;
    bool isPositional;
    bool paused = false, stopping = false, activated = false;
};

}
