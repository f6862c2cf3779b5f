#pragma once
#include <algorithm>
#include <initializer_list>
#include <utility>
#include <vector>

#include "events/kit/packs/PackRows.h"

namespace Game::PackRows {

// Takes out what is no reward, for a row that is of use without it too. Returns whether there was any. `ownIds` have a
// meaning of their own in that sheet.
inline bool DropBadContents(std::vector<int>& ids, std::vector<int>& counts, std::initializer_list<int> ownIds = {}) {
    std::vector<int> soundIds, soundCounts;
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) {
        if (std::ranges::count(ownIds, ids[i]) == 0 && !AreContents({ids[i]}, {counts[i]})) continue;
        soundIds.push_back(ids[i]);
        soundCounts.push_back(counts[i]);
    }
    if (soundIds == ids && soundCounts == counts) return false;
    ids = std::move(soundIds);
    counts = std::move(soundCounts);
    return true;
}

}
