#pragma once
// Shuffles and further draws from the shared generator. As in Choice.h, those that look alike give different odds.
#include <algorithm>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <vector>

#include "common/random/Choice.h"
#include "platform/core/Format.h"

namespace Game {

// Returns an index from `first` to `end` - 1.
inline size_t RandomPlace(size_t first, size_t end) {
    return static_cast<size_t>(Random::Shared().Int(static_cast<int>(first), static_cast<int>(end)));
}

namespace CommonUtils {
int RandomIndexByProbability(const std::vector<int>& weights);  // proportional; logs and returns -1 for an empty list
// Returns `count` different numbers from min to max - 1. It throws if there are not so many.
std::vector<int> GenerateRandom(int count, int min, int max);
std::vector<int>& ListRandom(std::vector<int>& list);  // never draws the last place

template <class T>
std::vector<T> RandomSortList(const std::vector<T>& list) {
    std::vector<T> result;
    for (const T& element : list)
        result.insert(result.begin() + static_cast<std::ptrdiff_t>(RandomPlace(0, result.size() + 1)), element);
    return result;
}

// Returns an element in proportion to its weight, or the type's default if nothing has any.
template <class List, class GetWeight>
auto RandomOneByWeight(const List& data, GetWeight getWeight) {
    std::vector<int> weights;
    for (const auto& element : data) weights.push_back(getWeight(element));
    int index = IListExtensions::RandomIndexByWeight(weights);
    return index < 0 ? std::remove_cvref_t<decltype(*data.begin())>{} : *std::next(data.begin(), index);
}
}

namespace XUtility {
inline bool RateCheck(int rate, int maxRate = 100) {
    return Random::Shared().Int(0, maxRate) < rate;
}
// The enumeration must count from 0 to `last` without gaps.
template <class T>
requires std::is_enum_v<T> T GetRandomEnumValue(T last) {
    return static_cast<T>(Random::Shared().Int(0, static_cast<int>(last) + 1));
}
// Swaps each place with any place.
template <class T>
void Shuffle(std::vector<T>& list) {
    for (size_t i = 0; i < list.size(); ++i) std::swap(list[i], list[RandomPlace(0, list.size())]);
}
}

namespace ExtendMethods {
// Makes every order equally likely.
template <class T>
std::vector<T>& Shuffle(std::vector<T>& list) {
    for (size_t i = 0; i < list.size(); ++i) std::swap(list[i], list[RandomPlace(i, list.size())]);
    return list;
}
}

namespace IListExtensions {
// Like RandomPickOne, but it throws for an empty list.
template <class T>
T RandomElement(const std::vector<T>& list) {
    if (list.empty()) throw std::out_of_range("List needs at least one entry to call Random()");
    return list[RandomPlace(0, list.size())];
}

// Swaps each place of the span but the first with another one. In a list of two a place may stay.
template <class T>
void Shuffle(std::vector<T>& list, size_t start, size_t end) {
    for (size_t i = end; i-- > start + 1;) {
        size_t other = RandomPlace(start, end);
        while (end > 2 && other == i) other = RandomPlace(start, end);
        std::swap(list[i], list[other]);
    }
}
template <class T>
void Shuffle(std::vector<T>& list) {
    Shuffle(list, 0, list.size());
}

// Draws in proportion to whole or fractional weights. A `weightSum` of 0 is computed here. It throws for an empty list,
// and when a sum that is too large lets the draw fall behind the last element.
template <class T, class Weight, class GetWeight>
int WeightedSelectionIndex(const std::vector<T>& elements, Weight givenSum, GetWeight getElementWeight) {
    if (elements.empty()) throw std::logic_error("Cannot perform selection on an empty collection");
    using Sum = std::conditional_t<std::is_integral_v<std::remove_cvref_t<std::invoke_result_t<GetWeight, const T&>>>,
                                   int, double>;
    auto weightSum = static_cast<Sum>(givenSum);
    if (weightSum <= 0) {
        weightSum = 0;
        for (const T& element : elements) weightSum += getElementWeight(element);
    }
    Sum drawn;
    if constexpr (std::is_integral_v<Sum>)
        drawn = Random::Shared().Int(0, weightSum);
    else
        drawn = Random::Shared().Next() / 0x1p32 * weightSum;
    for (size_t i = 0; i < elements.size(); ++i) {
        Sum weight = getElementWeight(elements[i]);
        if (!(drawn >= weight)) return static_cast<int>(i);
        drawn -= weight;
    }
    throw std::invalid_argument(
        Format("Weighted selection exceeded indexable range. Is your weightSum correct? weightSum:{0}", weightSum));
}
template <class T, class Weight, class GetWeight>
T WeightedSelection(const std::vector<T>& elements, Weight weightSum, GetWeight getElementWeight) {
    return elements[static_cast<size_t>(WeightedSelectionIndex(elements, weightSum, getElementWeight))];
}
}

}
