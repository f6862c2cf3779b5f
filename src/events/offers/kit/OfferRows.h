#pragma once
// What offers ask of their sheets and of the player's spend tier.
#include <vector>

#include "config/global/ShopTables.h"
#include "store/model/ProductKind.h"

namespace Game::OfferRows {

// Returns the player's row of the pay level table; all its columns are 0 or empty if there is none. Read it once for a
// run and keep the group in the record: record.groupId = OfferRows::PayLevel().DailyGiftPackId.
const Config::TablePayLevelConfig& PayLevel();

// --- For the IsSound of a config manager

// There is at least one reward, each is a resource or a merge item, and each has a count above zero.
bool AreContents(const std::vector<int>& ids, const std::vector<int>& counts);
// The shop table has this row, and its payment comes to an offer of that kind.
bool IsShopRowOf(eProductType product, int shopId);

}
