#pragma once
// Short names for the sources below game/merge. No header includes this file, since other features have models too.
#include "game/merge/model/MergeManager.h"

namespace Game {

constexpr auto Board = MergeBoardEnum::Main;

inline MergeManager& Model() {
    return MergeManager::Instance();
}

// Returns 0 for an index beyond the list, since table columns may be shorter than their neighbours.
inline int At(const std::vector<int>& list, size_t index) {
    return index < list.size() ? list[index] : 0;
}

}
