#pragma once
#include <memory>
#include <vector>

#include "platform/audio/Sound.h"

namespace Platform {

// Decodes a clip incrementally into 44.1 kHz stereo samples. It can be used on any thread.
class SoundStream {
public:
    static constexpr int rate = 44100;
    struct Pair {
        float left = 0, right = 0;
    };

    explicit SoundStream(SoundPtr sound);
    ~SoundStream();
    bool Next(Pair& pair);  // false at the end
    void Rewind();

    struct File;

private:
    SoundPtr sound;
    std::unique_ptr<File> file;  // null before the first sample
    std::vector<Pair> block;
    size_t place = 0;
};

}
