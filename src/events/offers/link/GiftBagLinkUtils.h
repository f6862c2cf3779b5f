#pragma once
#include <map>
#include <vector>

#include "events/offers/link/GiftBagLinkSheets.h"

namespace Game {

// Turns a chain row into the packs that the player takes one after another. Each chain's model has its own.
class GiftBagLinkUtils {
public:
    using Steps = std::vector<const Config::GiftBagLinkResource*>;
    static constexpr int StepsInSight = 7;

    explicit GiftBagLinkUtils(Config::GiftBagLinkSheets sheets) : sheets(sheets) {}

    // Returns the first chain row of that group, or null.
    const Config::GiftBagLinkList* GetGiftBagList(int group) const;
    // Returns null if the group has no chain. A chain that repeats is extended past the steps in sight from `curIndex`.
    // The list is cached: it only grows, and lives as long as this object.
    const Steps* GetGiftBagLinkDataList(int group, int curIndex);

private:
    struct Chain {
        Steps steps, tail;  // what it is extended by; empty if it does not repeat
    };

    const Config::GiftBagLinkSheets sheets;
    std::map<const Config::GiftBagLinkList*, Chain> chains;
};

}
