#pragma once
#include <string>
#include <vector>

#include "soundmaker/Signal.h"

struct Note {
    double at = 0, length = 0.3;  // seconds
    float key = 60;               // half tones; 60 is the middle C
    float volume = 1, pan = 0;
};

// How a note sounds. Three sources that may play together: partials that ring and fade (wood, bells, plucked things),
// a wave that lasts as long as the note (flutes, pads, basses), and a short breath of noise (clicks, brushes, wind).
struct Instrument {
    struct Partial {
        float ratio = 1, level = 1, decay = 0.3f;  // of the note's pitch; seconds until a third is left
    };
    enum class Wave { None, Sine, Triangle, Saw, Square };

    std::string name;
    std::vector<Partial> partials;
    Wave wave = Wave::None;
    float waveLevel = 0.5f;
    float detune = 0;   // a second wave beside the first, hundredths of a half tone
    float vibrato = 0;  // depth in half tones, comes slowly
    float cutoff = 0;   // of the wave: harmonics that stay, as a multiple of the pitch; 0 all
    float noise = 0, noiseDecay = 0.02f, noisePitch = 2000;  // 0: follows the note
    float attack = 0.002f;
    float release = 0;                   // after the note's end; 0 lets partials ring
    float glide = 0, glideTime = 0.04f;  // begins so many half tones beside the note
    float decay = 0;                     // of the wave: seconds until a third is left; 0 holds

    double TailOf(const Note& note) const;  // seconds from its beginning until nothing is heard
    void Play(const Note& note, Signal& into) const;

private:
    float FadeIn(size_t sample) const;
    float Bend(size_t sample) const;  // factor of the pitch
    void PlayPartial(const Partial& partial, const Note& note, size_t begin, Signal& into) const;
    void PlayWave(const Note& note, size_t begin, float cents, float share, float pan, Signal& into) const;
    void PlayNoise(const Note& note, size_t begin, Signal& into) const;
};
