#pragma once
#include <cstddef>
#include <vector>

// Sound as two rows of samples, 44100 a second, about -1 to 1.
struct Signal {
    static constexpr int rate = 44100;
    std::vector<float> left, right;

    void Resize(double seconds) {
        size_t count = static_cast<size_t>(seconds * rate);
        left.resize(count), right.resize(count);
    }
    size_t Count() const { return left.size(); }
    void Add(size_t at, float value, float pan) {  // pan -1 to 1; outside is lost
        if (at >= left.size()) return;
        left[at] += value * (1 - (pan > 0 ? pan : 0));
        right[at] += value * (1 + (pan < 0 ? pan : 0));
    }
};
