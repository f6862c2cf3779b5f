#include "events/passes/PassSheets.h"

#include <algorithm>

#include "config/RewardLimit.h"
#include "config/SheetRules.h"
#include "config/merge/GameConfigManager.h"
#include "events/kit/packs/BadContents.h"
#include "events/passes/BattlePassModel.h"
#include "game/economy/UserData.h"

namespace Game {

namespace {

// A tier that has no shop row of this season is not sold, and the others do without what this version does not know.
bool MendTiers(TableBattlePassConfig& row, eProductType product) {
    using Row = TableBattlePassConfig;
    static constexpr std::pair<Field<Ints> Row::*, Field<Ints> Row::*> goods[] = {
        {&Row::rewardType_1, &Row::rewardNum_1},       {&Row::rewardType_2, &Row::rewardNum_2},
        {&Row::rewardType_3, &Row::rewardNum_3},       {&Row::oldRewardType_1, &Row::oldRewardNum_1},
        {&Row::oldRewardType_2, &Row::oldRewardNum_2}, {&Row::oldRewardType_3, &Row::oldRewardNum_3},
        {&Row::newRewardType_1, &Row::newRewardNum_1}, {&Row::newRewardType_2, &Row::newRewardNum_2}};
    bool isMended = false;
    for (auto [ids, counts] : goods)
        isMended |= PackRows::DropBadContents(row.*ids, row.*counts, {BattlePassModel::Points, BattlePassModel::Bonus});

    auto mendShopId = [&isMended, product](int shopId) {
        const bool isSold = shopId < 1 || PackRows::IsShopRowOf(product, shopId);
        isMended |= !isSold;
        return isSold ? shopId : 0;
    };
    for (auto shopIds : {&Row::userShopIds, &Row::oldUserShopIds, &Row::newUserShopIds}) {
        Ints& tiers = row.*shopIds;
        std::ranges::transform(tiers, tiers.begin(), mendShopId);
    }
    for (auto upgrade : {&Row::ultimateShopId, &Row::ultimateShopId2}) row.*upgrade = mendShopId(row.*upgrade);
    return isMended;
}

// One that nobody can finish would keep the challenges locked.
bool CanBeDone(const TableBattlePassTask& task) {
    if (task.number < 1) return false;
    switch (TaskType{task.type}) {
        case TaskType::Serve:
        case TaskType::MergerNum: return true;
        case TaskType::MergerItem: return Config::GameConfigManager::GetItemConfig(task.mergeid);
        case TaskType::Consume: return UserData::IsResource(task.mergeid);
        default: return false;
    }
}

}

// The levels of one range of players stand together and rise. The first may be reached from the start, and a level may
// have nothing for one of its sides. A prize that this version does not know costs no other.
bool PassSheets::DropBadRows() {
    Config::Mend(Configs, [this](TableBattlePassConfig& row) { return MendTiers(row, product); });
    Config::Mend(Levels, [](TableBattlePassReward& level) {
        const bool isFreeSideMended = PackRows::DropBadContents(level.normalRewardId, level.normalRewardNum);
        return PackRows::DropBadContents(level.keyRewardId, level.keyRewardNum) || isFreeSideMended;
    });
    std::vector<TableBattlePassLoopRewardConfig>& boxes = LoopRewards;
    Config::RewardLimit::Apply(boxes);
    for (auto& box : boxes) PackRows::DropBadContents(box.rewardId, box.rewardNum);
    std::erase_if(boxes, [](const auto& box) { return box.rewardId.empty(); });
    return !Configs.IsEmpty() &&
           Levels.Keep([](const TableBattlePassReward& level) { return level.exchangeItemNum >= 0; }) &&
           Config::KeepRising(Levels, &TableBattlePassReward::exchangeItemNum, Config::Rise::Always,
                              &TableBattlePassReward::levelRange) &&
           Tasks.Keep(CanBeDone);
}

}
