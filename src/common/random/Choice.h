#pragma once
// Random choices from the shared generator. The weighted draws look alike but give different odds, and the tables are
// balanced for them, so do not swap one for another. They return -1 if there is nothing to draw.
#include <algorithm>
#include <vector>

#include "framework/Game.h"
#include "platform/core/Random.h"

namespace Game {

namespace CommonUtils {
// The last unit of the total is never drawn: of weights 1 and 1 the first always wins.
int RandomIndexByWeight(const std::vector<int>& weights);
int RandomIndexByWeightZero(const std::vector<int>& weights);  // the same, but skips weights of 0
// A value on the border belongs to the earlier index: weights 3 and 2 give 4 to 1.
int GetRandomWithPower(const std::vector<int>& powers);
// Draws how many rewards a box holds: below `max`, or from 21 on a multiple of five up to `max`. Both ends of the range
// come.
int GetRandomBoxNum(int min, int max);
struct BoxRange {
    int least, most;
};
BoxRange GetBoxRange(int min, int max);
}

namespace ExtendMethods {
int GetRandomWithPower(const std::vector<int>& powers);  // in proportion to the weights
}

namespace IListExtensions {
int RandomIndexByWeight(const std::vector<int>& weights);  // proportional; logs nothing if the list is empty

// Returns a random entry from `startIdx` on, the last one if that index is too big, or T{} if the list is empty.
template <class T>
T RandomPickOne(const std::vector<T>& list, int startIdx = 0) {
    if (list.empty()) return T{};
    int count = static_cast<int>(list.size());
    return list[static_cast<size_t>(Random::Shared().Int(std::min(startIdx, count - 1), count))];
}

// Returns `count` entries without repetition, or all when there are fewer, in the order in which they were drawn.
template <class T>
std::vector<T> GetRandomElements(std::vector<T> list, int count) {
    std::vector<T> picked;
    while (static_cast<int>(picked.size()) < count && !list.empty()) {
        auto at = list.begin() + Random::Shared().Int(0, static_cast<int>(list.size()));
        picked.push_back(std::move(*at));
        std::swap(*at, list.back());
        list.pop_back();
    }
    return picked;
}
}

}
