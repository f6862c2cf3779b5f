#pragma once
// A sound or a piece of music, ready to be played into samples.
#include <string>
#include <vector>

#include "soundmaker/Instrument.h"

struct Recipe {
    struct Voice {
        const Instrument* instrument;
        Note note;
    };
    std::string name;
    std::vector<Voice> voices;
    float volume = 1;  // loudness against the others of its kind
    float room = 0, roomSeconds = 0.8f;
    double cycle = 0;  // the same as `loop` for a sound that is played round and round
    double loop = 0;   // music: seconds of one round, whose end rings into its beginning

    Signal Render() const;
};
