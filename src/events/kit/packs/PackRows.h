#pragma once
// What those who sell packs ask of their sheets and of the player's spend tier.
#include <string_view>
#include <vector>

#include "config/global/ShopTables.h"
#include "store/model/ProductKind.h"
#include "store/packs/Deal.h"

namespace Game::PackRows {

// Returns the player's row of the pay level table; all its columns are 0 or empty if there is none. Read it once for a
// run and keep the group in the record: record.groupId = PackRows::PayLevel().DailyGiftPackId.
const Config::TablePayLevelConfig& PayLevel();

// The player's group in one of two of those columns. During a race, whoever bought last time gets the larger packs.
using GroupColumn = Config::Field<int> Config::TablePayLevelConfig::*;
int GroupOf(std::string_view offer, bool boughtLastTime, GroupColumn normal, GroupColumn inRace);

// The packs of a sheet whose rows have an Id, name their shop row and list their goods in two parallel columns.
template <class Row>
std::vector<Deal> All(const Config::Table<Row>& packs, Config::Field<int> Row::*shop,
                      Config::Field<Config::Ints> Row::*ids, Config::Field<Config::Ints> Row::*counts) {
    std::vector<Deal> deals;
    for (const Row& pack : packs)
        deals.push_back({.shopId = pack.*shop, .pack = pack.Id, .goods = ResData::FromLists(pack.*ids, pack.*counts)});
    return deals;
}

// --- For the sheets of events (SheetCheck) and of offers without sheets from the server

// A resource or a merge item of this version. AreContents: there is at least one, and each has a count above zero.
bool IsKnown(int id);
bool AreContents(const std::vector<int>& ids, const std::vector<int>& counts);
bool HaveCounts(const std::vector<int>& ids, const std::vector<int>& counts);  // there may be no rewards
void LeaveOutUnknown(std::vector<int>& ids, std::vector<int>& counts);         // what only a later version knows
// The shop table has this row, and its payment comes to that kind of product.
bool IsShopRowOf(eProductType product, int shopId);

}
