#include "events/offers/link/GiftBagLinkUtils.h"

#include <algorithm>
#include <iterator>

#include "events/kit/model/SheetRows.h"

namespace Game {

const Config::GiftBagLinkList* GiftBagLinkUtils::GetGiftBagList(int group) const {
    for (const Config::GiftBagLinkList& chain : sheets.chains)
        if (chain.UserGroup == group) return &chain;
    return nullptr;
}

// Free packs alone do not repeat, or they would have no end.
const GiftBagLinkUtils::Steps* GiftBagLinkUtils::GetGiftBagLinkDataList(int group, int curIndex) {
    const Config::GiftBagLinkList* chain = GetGiftBagList(group);
    if (!chain || sheets.packs.IsEmpty()) return nullptr;
    const Steps once = RowsNamed(sheets.packs, chain->ListData);
    Steps& steps = DataPool.try_emplace(chain, once).first->second;

    const int tail = chain->RepeatPosition;
    if (tail < 0 || tail >= std::ssize(once)) return &steps;
    if (std::all_of(once.begin() + tail, once.end(), [](const auto* pack) { return pack->IsFree(); })) return &steps;
    constexpr int mostSteps = 10000;  // A save may hold any number.
    while (std::ssize(steps) - 1 <= std::min(curIndex, mostSteps) + StepsInSight)
        steps.insert(steps.end(), once.begin() + tail, once.end());
    return &steps;
}

}
