#pragma once
// Sound and music. A voice plays one clip; any number of voices sound together, so one piece of music can fade into
// another. Without a device nothing is heard, and voices end all the same when their time is over.
//
//   voice = std::make_unique<Voice>(Assets::Load<Sound>("Audios/BGM/lane-morning"));
//   voice->SetLoop(true);
//   voice->Play();
#include <memory>

#include "platform/audio/Sound.h"

namespace Platform {

class Voice {
public:
    explicit Voice(SoundPtr clip);  // none: it is silent and never playing
    ~Voice();                       // stops it
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    void Play();  // from the beginning
    void Stop();
    void Pause();
    void Resume();
    bool IsPlaying() const;  // at once after Play and Resume; not when paused, over or without a clip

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
    // At start-up: sounds come out of bundles from now on. False when there is no device, or none is wanted.
    static bool Begin(bool withDevice);
    static void End();
    static void Step(double seconds);  // for the frame loop: without a device this is what moves the voices

    // The sum of all voices, as the device asks for it.
    static void Mix(float* pairs, int count);
};

}
