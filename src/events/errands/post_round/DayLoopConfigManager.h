#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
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

    void Check(Game::SheetCheck& check) {
        using Gate = DayLoopReward;
        check.HasRows(DayLoopSettingList, DayLoopRewardList);
        check.AboveZero(DayLoopSettingList, &DayLoopSetting::OpenTime);
        check.Minutes(DayLoopSettingList, &DayLoopSetting::OpenTime);
        check.AboveZero(DayLoopOrderList, &Game::OrderPoints::Coefficient);
        check.Entries(DayLoopDiamondList, &DayLoopDiamond::ConsumeArray, 2, 2);
        check.AboveZero(DayLoopRewardList, &Gate::TargetScore);
        check.Sorted(DayLoopRewardList, &Gate::TargetScore, &Gate::GroupId);
        check.Sorted(DayLoopRewardList, &Gate::RewardType, &Gate::GroupId);
        check.Rewards(DayLoopRewardList, &Gate::RewardIds, &Gate::RewardNums);
    }
};

}
