#include "events/passes/PassSheets.h"

#include "config/merge/GameConfigManager.h"
#include "events/passes/BattlePassModel.h"
#include "game/economy/UserData.h"

namespace Game {

namespace {

// One that nobody can finish would keep the challenges locked.
bool CanBeDone(const TableBattlePassTask& task) {
    switch (TaskType{task.type}) {
        case TaskType::Serve:
        case TaskType::MergerNum: return true;
        case TaskType::MergerItem: return Config::GameConfigManager::GetItemConfig(task.mergeid);
        case TaskType::Consume: return UserData::IsResource(task.mergeid);
        default: return false;
    }
}

}

void PassSheets::Check(SheetCheck& check) {
    using Season = TableBattlePassConfig;
    using Level = TableBattlePassReward;
    using Task = TableBattlePassTask;
    check.HasRows(Configs, Levels, Tasks);
    static constexpr std::pair<Field<Ints> Season::*, Field<Ints> Season::*> goods[] = {
        {&Season::rewardType_1, &Season::rewardNum_1},       {&Season::rewardType_2, &Season::rewardNum_2},
        {&Season::rewardType_3, &Season::rewardNum_3},       {&Season::oldRewardType_1, &Season::oldRewardNum_1},
        {&Season::oldRewardType_2, &Season::oldRewardNum_2}, {&Season::oldRewardType_3, &Season::oldRewardNum_3},
        {&Season::newRewardType_1, &Season::newRewardNum_1}, {&Season::newRewardType_2, &Season::newRewardNum_2}};
    auto isGood = [](int id) {
        return id == BattlePassModel::Points || id == BattlePassModel::Bonus || PackRows::IsKnown(id);
    };
    for (auto [ids, counts] : goods)
        check.Each(Configs, ids, "known goods with a number each", [&](const Season& season) {
            return std::ranges::all_of(season.*ids, isGood) && PackRows::HaveCounts(season.*ids, season.*counts);
        });
    auto isSold = [this](int shopId) { return shopId < 1 || PackRows::IsShopRowOf(product, shopId); };
    for (auto tiers : {&Season::userShopIds, &Season::oldUserShopIds, &Season::newUserShopIds})
        check.Each(Configs, tiers, "shop rows of this season",
                   [&](const Ints& shopIds) { return std::ranges::all_of(shopIds, isSold); });
    for (auto upgrade : {&Season::ultimateShopId, &Season::ultimateShopId2})
        check.Each(Configs, upgrade, "a shop row of this season", isSold);

    for (TableBattlePassLoopRewardConfig& box : LoopRewards) PackRows::LeaveOutUnknown(box.rewardId, box.rewardNum);
    check.Each(Configs, &Season::loopRewardList, "boxes with a number above 0 for each reward", [this](const Season&) {
        return std::ranges::all_of(LoopRewards, [](const TableBattlePassLoopRewardConfig& box) {
            return PackRows::HaveCounts(box.rewardId, box.rewardNum);
        });
    });

    check.Rising(Levels, &Level::exchangeItemNum, &Level::levelRange);
    check.Rewards(Levels, &Level::normalRewardId, &Level::normalRewardNum);
    check.Rewards(Levels, &Level::keyRewardId, &Level::keyRewardNum);
    check.AboveZero(Tasks, &Task::number);
    check.Each(Tasks, &Task::reward, "0 or more", [](int points) { return points >= 0; });
    check.Each(Tasks, &Task::mergeid, "what can be done", CanBeDone);
}

}
