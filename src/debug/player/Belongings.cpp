#include "debug/player/Belongings.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "config/global/GlobalConfigManager.h"
#include "framework/Registry.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"

namespace Game {

namespace {

constexpr int resources[] = {UserData::Energy, UserData::Coin, UserData::Diamond, UserData::Exp};

StorageMergeBoard& Board() {
    return *MergeManager::GetStorageBoard(MergeBoardEnum::Main);
}

// Of all that is not explained yet, it takes what the fewest parts hold. That leaves the least to try.
bool IsSumOfSome(const Amounts& rest, std::vector<const Amounts*> parts, const Amounts& singles) {
    std::optional<std::pair<ptrdiff_t, int>> rarest;  // the number of parts that hold it, and its id
    for (const auto& [id, count] : rest) {
        const auto single = singles.find(id);
        if (single != singles.end() && count > 0 && count <= single->second) continue;
        const std::pair holders{std::ranges::count_if(parts, [id](auto* part) { return part->contains(id); }), id};
        if (!rarest || holders < *rarest) rarest = holders;
    }
    if (!rarest) return true;
    if (rarest->first == 0) return false;
    const auto holder = std::ranges::find_if(parts, [&](auto* part) { return part->contains(rarest->second); });
    const Amounts& part = **holder;
    parts.erase(holder);
    return IsSumOfSome(Sum(rest, part, -1), parts, singles) || IsSumOfSome(rest, parts, singles);
}

// Parts of a single piece are counted; trying all their combinations would take too long.
bool IsSumOfSome(const Amounts& rest, const std::vector<Amounts>& parts) {
    Amounts singles;
    std::vector<const Amounts*> others;
    for (const Amounts& part : parts)
        if (part.size() == 1 && part.begin()->second == 1)
            ++singles[part.begin()->first];
        else
            others.push_back(&part);
    return IsSumOfSome(rest, others, singles);
}

}

bool HasBelongings() {
    return MergeManager::GetStorageBoard(MergeBoardEnum::Main) != nullptr;
}

Amounts CountBelongings() {
    Amounts all;
    if (!HasBelongings()) return all;
    StorageMergeBoard& board = Board();
    for (auto* list : {&board.items, &board.bags, &board.vipBags, &board.buildingBags, &board.rewards})
        for (const MergeItemPtr& item : *list)
            if (item->id > 0) ++all[item->id];
    for (int id : resources) all[id] = UserData::Instance().GetRes(id);
    return all;
}

Amounts CountRewards(const ResList& rewards) {
    Amounts counted;
    for (const ResData& reward : WhatArrives(rewards))
        if (!UserData::IsResource(reward.id) || std::ranges::count(resources, reward.id) > 0)
            counted[reward.id] += reward.count;
    return counted;
}

Amounts CountSold(ResList goods) {
    std::erase_if(goods, LaterUse::IsRefused);
    return CountRewards(goods);
}

Amounts Sum(Amounts a, const Amounts& b, int times) {
    for (const auto& [id, count] : b)
        if ((a[id] += count * times) == 0) a.erase(id);
    std::erase_if(a, [](const auto& entry) { return entry.second == 0; });
    return a;
}

std::string ToText(const Amounts& change) {
    std::string text;
    for (const auto& [id, count] : change) {
        const TableMergeItem* row = RowOf(id);
        text += Format("{0}{1}{2} {3}", text.empty() ? "" : ", ", count > 0 ? "+" : "", count,
                       row ? Format("{0} ({1})", id, row->name_key) : UserData::GetResourceIconName(id));
    }
    return text.empty() ? "nothing" : text;
}

bool Booking::Explains(const Amounts& found) const {
    Amounts rest = Sum(found, change, -1);
    if (oneOf.empty()) return IsSumOfSome(rest, perhaps);
    return std::ranges::any_of(oneOf, [&](const Amounts& one) { return IsSumOfSome(Sum(rest, one, -1), perhaps); });
}

std::vector<Amounts> OfItself(int levelsAgo) {
    using Config::GlobalConfigManager;
    constexpr size_t mostAtOnce = 6;  // A hive releases all that it has stored as soon as there is room.
    std::vector<Amounts> all{{{UserData::Energy, GlobalConfigManager::GetNumValue("EnergyRefillAmount")}}};
    if (!HasBelongings()) return all;
    for (const MergeItemPtr& item : Board().items) {
        const TableMergeItem* row = RowOf(item);
        if (MergeManager::IsBubble(item))
            all.push_back(Sum({{item->id, -1}}, {{GlobalConfigManager::GetNumValue("bubble_break_product"), 1}}));
        if (row && MergeManager::IsOpen(item))
            for (int id : row->timeOutput) all.insert(all.end(), mostAtOnce, {{id, 1}});
        for (int id : item->productItems) all.push_back({{id, 1}});  // perhaps from the two hives that it was made of
    }
    const int now = ExperenceModel::Instance().GetLevel();
    for (int level = std::max(now - levelsAgo, 1); level < now + 2; ++level) {
        const Config::TableLevel* row = ExperenceModel::GetCurrentLevelConfigByLevel(level);
        if (!row) break;
        all.push_back(
            Sum(CountRewards(ResData::FromLists(row->reward, row->amount)), {{UserData::Exp, int(row->xp)}}, -1));
    }
    for (const PossiblePrize& prize : Registry<PossiblePrize>::All())
        if (Amounts counted = CountRewards(prize.rewards()); !counted.empty()) all.push_back(counted);
    return all;
}

}
