#pragma once
// The random number generator. The game uses the shared one; a feature that needs its own seeds it from NewSeed(), so
// that seeding the shared generator replays a whole run.
#include <cstdint>

namespace Platform {

class Random {
public:
    explicit Random(uint32_t seed) { Seed(seed); }

    static Random& Shared();
    static uint32_t NewSeed() { return Shared().Next(); }

    void Seed(uint32_t seed);
    uint32_t Next();
    int Int(int min, int max);          // min to max - 1; min when the range is empty
    float Float(float min, float max);  // both ends included

private:
    uint64_t state = 0;
};

}
