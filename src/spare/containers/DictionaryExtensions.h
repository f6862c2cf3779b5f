#pragma once
#include <ranges>
#include <type_traits>

#include "framework/Game.h"
#include "platform/data/OrderedMap.h"

// Searches by value. Of several entries with that value, the last one counts.
namespace Game::DictionaryExtensions {

// Returns a default key if nothing has that value.
template <class K, class V>
K FindKeyByValue(const OrderedMap<K, V>& map, const std::type_identity_t<V>& value) {
    for (const auto& entry : std::views::reverse(map))
        if (entry.value == value) return entry.key;
    return {};
}

template <class K, class V>
bool RemoveByValue(OrderedMap<K, V>& map, const std::type_identity_t<V>& value) {
    for (const auto& entry : std::views::reverse(map))
        if (entry.value == value) return map.Remove(entry.key);
    return false;
}

}
