#pragma once
// What the sheets of hunts have in common.
#include "events/kit/packs/PackRows.h"

namespace Game::HuntSheets {

// A step may pay nothing.
inline bool ArePrizes(const std::vector<int>& ids, const std::vector<int>& counts) {
    return ids.empty() || PackRows::AreContents(ids, counts);
}

}
