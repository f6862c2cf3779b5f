#pragma once
// The dice. One shared generator serves the game; features that need their own take its seed from NewSeed(),
// so that a test which seeds the shared one can replay a whole run.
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
