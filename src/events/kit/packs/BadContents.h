#pragma once
#include <algorithm>
#include <utility>
#include <vector>

#include "events/kit/packs/PackRows.h"

namespace Game::PackRows {

// Takes out what is no reward, for a row that is of use without it too. Returns whether there was any.
inline bool DropBadContents(std::vector<int>& ids, std::vector<int>& counts) {
    std::vector<int> soundIds, soundCounts;
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) {
        if (!AreContents({ids[i]}, {counts[i]})) continue;
        soundIds.push_back(ids[i]);
        soundCounts.push_back(counts[i]);
    }
    if (soundIds == ids && soundCounts == counts) return false;
    ids = std::move(soundIds);
    counts = std::move(soundCounts);
    return true;
}

}
