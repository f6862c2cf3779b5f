#include "events/offers/link/GiftBagLinkUtils.h"

#include <algorithm>
#include <iterator>

namespace Game {

const Config::GiftBagLinkList* GiftBagLinkUtils::GetGiftBagList(int group) const {
    for (const Config::GiftBagLinkList& chain : sheets.chains)
        if (chain.UserGroup == group) return &chain;
    return nullptr;
}

const GiftBagLinkUtils::Steps* GiftBagLinkUtils::GetGiftBagLinkDataList(int group, int curIndex) {
    const Config::GiftBagLinkList* chain = GetGiftBagList(group);
    if (!chain || sheets.packs.IsEmpty()) return nullptr;
    auto [entry, isNew] = DataPool.try_emplace(chain);
    Steps& steps = entry->second;
    if (isNew) Append(steps, *chain, 0);

    if (chain->RepeatPosition < 0) return &steps;
    constexpr int mostSteps = 10000;  // A save may hold any number.
    while (std::ssize(steps) - 1 <= std::min(curIndex, mostSteps) + StepsInSight)
        if (Append(steps, *chain, static_cast<size_t>(chain->RepeatPosition)) == 0) break;
    return &steps;
}

// Appends the chain's steps from that position on, except those without a pack row, and returns their number.
int GiftBagLinkUtils::Append(Steps& steps, const Config::GiftBagLinkList& chain, size_t from) const {
    size_t before = steps.size();
    for (size_t i = from; i < chain.ListData.size(); ++i)
        if (const Config::GiftBagLinkResource* pack = sheets.packs.Find(chain.ListData[i])) steps.push_back(pack);
    return static_cast<int>(steps.size() - before);
}

}
