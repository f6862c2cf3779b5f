#pragma once
// Short helpers that the sources of this folder share.
#include <algorithm>
#include <vector>

#include "framework/Game.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"

namespace Game::Shop {

inline int64_t ServerMs() {
    return APIManager::Now();
}

inline int64_t ServerSeconds() {
    return ServerMs() / 1000;
}

// Lists of a table row may be shorter than their partner; a missing entry is 0.
inline int At(const std::vector<int>& list, size_t index) {
    return index < list.size() ? list[index] : 0;
}

// Returns the size of the list when the value is missing.
inline size_t IndexOf(const std::vector<int>& list, int value) {
    return static_cast<size_t>(std::ranges::find(list, value) - list.begin());
}

inline bool Contains(const std::vector<int>& list, int value) {
    return IndexOf(list, value) < list.size();
}

}
