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
    const auto [found, isNew] = chains.try_emplace(chain);
    auto& [steps, tail] = found->second;
    if (isNew) {
        steps = RowsNamed(sheets.packs, chain->ListData);
        const int start = chain->RepeatPosition;
        if (start >= 0 && start < std::ssize(steps)) tail.assign(steps.begin() + start, steps.end());
        if (std::ranges::all_of(tail, [](const auto* pack) { return pack->IsFree(); })) tail.clear();
    }
    constexpr int mostSteps = 10000;  // A save may hold any number.
    while (!tail.empty() && std::ssize(steps) - 1 <= std::min(curIndex, mostSteps) + StepsInSight)
        steps.insert(steps.end(), tail.begin(), tail.end());
    return &steps;
}

}
