/*
 * Draws an index from a list of weights, or a count for a box. The weighted draws pick a random
 * goal, and Reach walks the running sum up to it. They differ mainly in the range of that goal,
 * which is what shifts their odds. Int leaves out its upper bound.
 */
#include "common/random/Choice.h"

#include <cstdint>
#include <numeric>

#include "platform/core/Log.h"

namespace Game {

namespace {

constexpr int firstRoundMax = 21, roundStep = 5;  // of a box

int Sum(const std::vector<int>& weights) {
    return std::accumulate(weights.begin(), weights.end(), 0);
}

// The first index up to which the weights add up to `goal`.
int Reach(const std::vector<int>& weights, int goal, bool emptyToo = true) {
    int sum = 0;
    for (size_t i = 0; i < weights.size(); ++i) {
        sum += weights[i];
        if (sum >= goal && (emptyToo || weights[i] > 0)) return static_cast<int>(i);
    }
    return -1;
}

int ReachOrTell(const std::vector<int>& powers, int goal) {
    int index = Reach(powers, goal);
    if (index < 0) Log::Error("权值范围计算错误！");
    return index;
}

}

int CommonUtils::RandomIndexByWeight(const std::vector<int>& weights) {
    // Goals end one short of the sum, so weights 2 and 3 come out even: 1 and 2 give the first, 3
    // and 4 the second.
    return Reach(weights, Random::Shared().Int(1, Sum(weights)));
}

int CommonUtils::RandomIndexByWeightZero(const std::vector<int>& weights) {
    return Reach(weights, Random::Shared().Int(1, Sum(weights)), false);
}

int CommonUtils::GetRandomWithPower(const std::vector<int>& powers) {
    // Goal 0 goes to the first index, even if its weight is 0.
    return ReachOrTell(powers, Random::Shared().Int(0, Sum(powers)));
}

CommonUtils::BoxRange CommonUtils::GetBoxRange(int min, int max) {
    if (max < firstRoundMax) return {min, std::max(min, max - 1)};
    // Rounds min up and max down to multiples of five: 12 and 23 give 15 and 20. Between 21 and 24
    // there is none, so min is the only result.
    const int first = (min + roundStep - 1) / roundStep * roundStep, last = max / roundStep * roundStep;
    return first > last ? BoxRange{min, min} : BoxRange{first, last};
}

int CommonUtils::GetRandomBoxNum(int min, int max) {
    const auto [least, most] = GetBoxRange(min, max);
    const int step = max < firstRoundMax ? 1 : roundStep;
    return least + step * Random::Shared().Int(0, (most - least) / step + 1);
}

int ExtendMethods::GetRandomWithPower(const std::vector<int>& powers) {
    return ReachOrTell(powers, Random::Shared().Int(1, Sum(powers) + 1));
}

int IListExtensions::RandomIndexByWeight(const std::vector<int>& weights) {
    // Orders multiply their weights by up to 10,000. A sum beyond 32 bits is scaled down, keeping the proportions.
    if (int64_t sum = std::accumulate(weights.begin(), weights.end(), int64_t{0}); sum >= INT32_MAX) {
        std::vector<int> scaled = weights;
        // The divisor brings the sum below the limit: 5,000,000,000 gives 2 + 1 = 3. It rounds
        // down, so a very small weight can become 0.
        for (int& weight : scaled) weight = static_cast<int>(weight / (sum / INT32_MAX + 1));
        return RandomIndexByWeight(scaled);
    }
    return Reach(weights, Random::Shared().Int(1, Sum(weights) + 1));
}

}
