#pragma once
// Audio playback. A voice plays one clip, and any number of voices are mixed, so music can cross-fade. Without an audio
// device voices are silent but still finish on time.
//
//   voice = std::make_unique<Voice>(Assets::Load<Sound>("Audios/BGM/lane-morning"));
//   voice->SetLoop(true);
//   voice->Play();
#include <memory>

#include "platform/audio/Sound.h"

namespace Platform {

class Voice {
public:
    explicit Voice(SoundPtr clip);  // a null clip is silent and never plays
    ~Voice();                       // stops it
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    void Play();  // from the beginning
    void Stop();
    void Pause();
    void Resume();
    bool IsPlaying() const;  // false when paused, finished or without a clip
    double Left() const;     // seconds to the end of the clip; no use while it loops

    void SetLoop(bool on);
    void SetVolume(float value);  // 0 to 1
    void SetPitch(float value);   // 2: twice as fast and an octave higher

    const SoundPtr& Clip() const { return clip; }

    struct State;

private:
    SoundPtr clip;
    std::shared_ptr<State> state;
};

class Audio {
public:
    // Registers the sound loader and opens the device. Returns false if there is no device or none was requested.
    static bool Begin(bool withDevice);
    static void End();
    static void Step(double seconds);  // advances the voices when there is no device

    // Mixes all voices into interleaved stereo samples for the device.
    static void Mix(float* pairs, int count);
};

}
