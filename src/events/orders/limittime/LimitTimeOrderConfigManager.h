#pragma once
#include "config/FeatureConfig.h"
#include "config/SheetRules.h"
#include "events/kit/model/PhaseLength.h"
#include "events/kit/packs/BadContents.h"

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

    bool DropBadRows() {
        auto isOrder = [](const LimitTimeOrderConfig& row) {
            return !row.MinDifficulty.empty() && row.MinDifficulty.size() == row.MaxDifficulty.size();
        };
        Mend(LimitTimeOrderConfigList,
             [](LimitTimeOrderConfig& row) { return Game::PackRows::DropBadContents(row.RewardIds, row.RewardNums); });
        return KeepSettings(*this, &LimitTimeOrderConfigManager::LimitTimeOrderSettingList,
                            [](const LimitTimeOrderSetting& row) { return Game::IsTimeToPlay(row.OpenTime); }) &&
               LimitTimeOrderConfigList.Keep(isOrder);
    }
};

}
