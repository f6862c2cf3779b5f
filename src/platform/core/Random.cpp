/*
 * Advances a 64-bit state by a fixed step and mixes it into 32-bit draws, which Int and Float
 * scale to a range.
 */
#include "platform/core/Random.h"

#include <algorithm>

namespace Platform {

Random& Random::Shared() {
    static Random shared(20260101);
    return shared;
}

void Random::Seed(uint32_t seed) {
    state = seed;
}

// SplitMix64 gives a good sequence for every seed, including 0.
uint32_t Random::Next() {
    state += 0x9E3779B97F4A7C15ull;
    uint64_t z = state;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9ull;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EBull;
    return static_cast<uint32_t>((z ^ (z >> 31)) >> 32);
}

int Random::Int(int min, int max) {
    // An empty range returns without a draw, so the sequence does not advance.
    if (max <= min) return min;
    uint64_t range = static_cast<uint64_t>(static_cast<int64_t>(max) - min);
    // Multiply and shift scale the draw: for 0 to 10, a draw of 2^31 gives (2^31 * 10) >> 32 = 5.
    return static_cast<int>(min + static_cast<int64_t>((Next() * range) >> 32));
}

float Random::Float(float min, float max) {
    // The bounds are sorted because clamp needs them in order, and min may be the larger one.
    return std::clamp(static_cast<float>(min + (static_cast<double>(max) - min) * (Next() / 4294967295.0)),
                      std::min(min, max), std::max(min, max));
}

}
