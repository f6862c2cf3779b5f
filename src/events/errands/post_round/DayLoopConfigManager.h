#pragma once
#include <algorithm>

#include "config/FeatureConfig.h"
#include "config/SheetRules.h"
#include "events/kit/packs/BadContents.h"
#include "events/kit/score/ScoreSheets.h"

namespace Config {

// Only the first row counts.
struct DayLoopSetting {
    Field<int> Id{"Id"};
    Field<int> Level{"Level"};        // unused
    Field<int> OpenTime{"OpenTime"};  // minutes that the player has from joining
};

struct DayLoopReward {
    enum Kind { Step = 1, Last = 2 };

    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<int> RewardType{"RewardType"};
    Field<int> TargetScore{"TargetScore"};
    Field<Ints> RewardIds{"RewardIds"};
    Field<Ints> RewardNums{"RewardNums"};
};

// What a spent gem is worth, by how many have been spent in the run.
struct DayLoopDiamond {
    Field<int> Id{"Id"};
    Field<Ints> ConsumeArray{"ConsumeArray"};  // the least and the most, both included
    Field<float> Coefficient{"Coefficient"};
};

class DayLoopConfigManager : public FeatureConfig<DayLoopConfigManager> {
public:
    static constexpr const char* path = "Configs/DayLoop/dayloop";

    Table<DayLoopSetting> DayLoopSettingList{"dayloopsetting"};
    Table<DayLoopReward> DayLoopRewardList{"dayloopreward"};
    Table<Game::OrderPoints> DayLoopOrderList{"daylooporder"};
    Table<Game::ItemPoints> DayLoopItemList{"dayloopitem"};
    Table<DayLoopDiamond> DayLoopDiamondList{"dayloopdiamond"};

    bool DropBadRows() {
        DayLoopOrderList.Keep([](const auto& order) { return order.Coefficient > 0; });
        DayLoopDiamondList.Keep([](const auto& tier) { return tier.ConsumeArray.size() == 2; });
        Mend(DayLoopRewardList,
             [](auto& reward) { return Game::PackRows::DropBadContents(reward.RewardIds, reward.RewardNums); });
        auto isGate = [](const DayLoopReward& reward) { return reward.TargetScore > 0 && !reward.RewardIds.empty(); };
        return KeepSettings(*this, &DayLoopConfigManager::DayLoopSettingList,
                            [](const auto& setting) { return setting.OpenTime > 0; }) &&
               DayLoopRewardList.Keep(isGate) &&
               DayLoopRewardList.Keep([this](const DayLoopReward& reward) { return !EndsTooSoon(reward); }) &&
               DayLoopRewardList.Keep([this](const DayLoopReward& reward) { return !IsBeyondLast(reward); });
    }

private:
    // The last reward ends the round, so nothing may lie behind it. If much does, it is the last one that is wrong.
    static bool IsBehind(const DayLoopReward& last, const DayLoopReward& reward) {
        return last.RewardType == DayLoopReward::Last && last.GroupId == reward.GroupId && last.Id != reward.Id &&
               last.TargetScore <= reward.TargetScore;
    }
    bool EndsTooSoon(const DayLoopReward& last) const {
        return std::ranges::count_if(DayLoopRewardList, [&](const auto& reward) { return IsBehind(last, reward); }) > 1;
    }
    bool IsBeyondLast(const DayLoopReward& reward) const {
        return std::ranges::any_of(DayLoopRewardList, [&](const auto& last) { return IsBehind(last, reward); });
    }
};

}
