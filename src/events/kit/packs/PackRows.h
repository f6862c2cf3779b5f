#pragma once
// What those who sell packs ask of their sheets and of the player's spend tier.
#include <optional>
#include <vector>

#include "config/global/ShopTables.h"
#include "game/economy/ResData.h"
#include "store/model/ProductKind.h"

namespace Game::PackRows {

// Returns the player's row of the pay level table; all its columns are 0 or empty if there is none. Read it once for a
// run and keep the group in the record: record.groupId = PackRows::PayLevel().DailyGiftPackId.
const Config::TablePayLevelConfig& PayLevel();

// A PackSeller's FindPack, for a sheet whose rows name their shop row and two parallel lists.
template <class Row>
std::optional<ResList> Find(const Config::Table<Row>& packs, int shopId, Config::Field<int> Row::*shop,
                            Config::Field<Config::Ints> Row::*ids, Config::Field<Config::Ints> Row::*counts) {
    for (const Row& pack : packs)
        if (pack.*shop == shopId) return ResData::FromLists(pack.*ids, pack.*counts);
    return {};
}

// --- For the IsSound of a config manager

// There is at least one reward, each is a resource or a merge item, and each has a count above zero.
bool AreContents(const std::vector<int>& ids, const std::vector<int>& counts);
// The shop table has this row, and its payment comes to that kind of product.
bool IsShopRowOf(eProductType product, int shopId);

}
