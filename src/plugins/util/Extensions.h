#pragma once
// Helpers over sequences and maps that the standard library has no single call for. To convert, append or test for an
// element, use the containers' constructors, insert and std::ranges::find; OrderedMap::Get reads with a default.
#include <algorithm>
#include <ranges>
#include <string>
#include <vector>

#include "platform/core/Format.h"

namespace Bridgekit {

template <std::ranges::random_access_range Array>
auto GetWithDefault(const Array& array, int index, std::ranges::range_value_t<Array> fallback) {
    return index >= 0 && index < std::ranges::ssize(array) ? array[index] : fallback;
}

template <class Map>
auto GetDefault(const Map& map, const typename Map::key_type& key, typename Map::mapped_type fallback) {
    auto found = map.find(key);
    return found == map.end() ? fallback : found->second;
}
template <class Map>
auto GetValue(const Map& map, const typename Map::key_type& key) {
    return GetDefault(map, key, {});
}

// Returns the position of the first element that equals `wanted`, or that passes it if it is a condition; else -1.
template <std::ranges::range Sequence, class Wanted>
int IndexOfEx(const Sequence& sequence, const Wanted& wanted) {
    for (int index = 0; const auto& element : sequence) {
        if constexpr (std::predicate<Wanted, decltype(element)>) {
            if (wanted(element)) return index;
        } else {
            if (element == wanted) return index;
        }
        ++index;
    }
    return -1;
}

// Returns a list of the elements that pass `judge`, each turned by `select`.
template <std::ranges::range Sequence, class Judge, class Selector = std::identity>
auto Select(const Sequence& sequence, Judge judge, Selector select = {}) {
    std::vector<std::remove_cvref_t<decltype(select(*std::ranges::begin(sequence)))>> selected;
    for (const auto& element : sequence)
        if (judge(element)) selected.push_back(select(element));
    return selected;
}

// Lists the elements for a log, one a line.
template <std::ranges::range Sequence, class ToText = std::identity>
std::string ToStringEx(const Sequence& sequence, const std::string& name, ToText toText = {}) {
    std::string text = name + " = {\n";
    for (const auto& element : sequence) text += Platform::Format("\t{0},\n", toText(element));
    return text + "}";
}

}
