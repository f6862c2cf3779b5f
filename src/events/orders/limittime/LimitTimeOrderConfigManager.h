#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"

namespace Config {

struct LimitTimeOrderSetting {
    Field<int> Id{"Id"};
    Field<int> OpenTime{"OpenTime"};  // minutes to serve the order; only the first row counts
};

// The order for players up to a level. The rows rise in level.
struct LimitTimeOrderConfig {
    Field<int> Id{"Id"};
    Field<int> Level{"Level"};
    Field<Ints> MinDifficulty{"MinDifficulty"};  // one band for each item
    Field<Ints> MaxDifficulty{"MaxDifficulty"};
    Field<Ints> RewardIds{"RewardIds"};  // on top of the order's coins
    Field<Ints> RewardNums{"RewardNums"};
};

class LimitTimeOrderConfigManager : public FeatureConfig<LimitTimeOrderConfigManager> {
public:
    static constexpr const char* path = "Configs/Activity/LimitTimeOrder/config";
    Table<LimitTimeOrderSetting> LimitTimeOrderSettingList{"limittimeordersetting"};
    Table<LimitTimeOrderConfig> LimitTimeOrderConfigList{"limittimeorderconfig"};

    void Check(Game::SheetCheck& check) {
        using Setting = LimitTimeOrderSetting;
        using Order = LimitTimeOrderConfig;
        check.HasRows(LimitTimeOrderSettingList, LimitTimeOrderConfigList);
        check.AboveZero(LimitTimeOrderSettingList, &Setting::OpenTime);
        check.Minutes(LimitTimeOrderSettingList, &Setting::OpenTime);
        check.Sorted(LimitTimeOrderConfigList, &Order::Level);
        check.Entries(LimitTimeOrderConfigList, &Order::MinDifficulty, 1);
        check.Pairs(LimitTimeOrderConfigList, &Order::MinDifficulty, &Order::MaxDifficulty);
        check.Rewards(LimitTimeOrderConfigList, &Order::RewardIds, &Order::RewardNums);
    }
};

}
