#pragma once
#include <algorithm>

#include "config/Table.h"

namespace Config {

// For Mend: each thing to draw has its weight, and without any, all are equal. Returns whether anything was wrong.
inline bool MendWeights(Ints& weights, size_t things) {
    const bool hasAny = std::ranges::any_of(weights, [](int weight) { return weight > 0; });
    if (hasAny && weights.size() <= things) return false;
    weights.resize(things);
    if (std::ranges::none_of(weights, [](int weight) { return weight > 0; })) std::ranges::fill(weights, 1);
    return true;
}

}
