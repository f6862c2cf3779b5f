/*
 * Draws an index by weight or a set of different numbers, and shuffles a list in place, all from
 * the shared generator.
 */
#include "common/random/Shuffles.h"

#include <cmath>
#include <cstdint>
#include <numeric>

#include "platform/core/Log.h"

namespace Game {

int CommonUtils::RandomIndexByProbability(const std::vector<int>& weights) {
    double sum = std::accumulate(weights.begin(), weights.end(), 0.0);
    // Weights 1 and 3 give a rest of up to 4: 1 picks the first, 2 to 4 the second.
    double rest = std::ceil(Random::Shared().Float(0, 1) * sum);
    for (size_t i = 0; i < weights.size(); ++i) {
        if (weights[i] >= rest) return static_cast<int>(i);
        rest -= weights[i];
    }
    Log::Error("RandomIndexByProbability--------Error--------");
    return -1;
}

std::vector<int> CommonUtils::GenerateRandom(int count, int min, int max) {
    int64_t values = int64_t{max} - min;
    if (values <= 0 || count < 0 || count > values)
        throw std::out_of_range(
            Format("Range {0} to {1} ({2} values), or count {3} is illegal", min, max, values, count));
    std::vector<int> drawn;
    for (int top = max - count; top < max; ++top) {
        int number = Random::Shared().Int(min, top + 1);
        // Earlier rounds could not reach top, so it replaces a repeated number without another
        // draw. Three numbers from 0 to 4 use the tops 2, 3 and 4.
        drawn.push_back(std::ranges::count(drawn, number) ? top : number);
    }
    return drawn;
}

std::vector<int>& CommonUtils::ListRandom(std::vector<int>& list) {
    // Only the last round moves the last element, so in a list of two or more it never keeps its
    // place.
    for (size_t i = 0; i < list.size(); ++i) std::swap(list[i], list[RandomPlace(0, list.size() - 1)]);
    return list;
}

}
