#pragma once
// The sheets of the first melon event. Its prizes are listed by level.
#include "events/melon/MelonSheets.h"

namespace Game {

// Only the first row counts.
struct MelonPatchConfig {
    Field<int> Id{"Id"};
    Field<int> LineId{"LineId"};                 // the melons
    Field<Config::Ints> InitItems{"InitItems"};  // levels of that line that wait when a run begins
};

struct SummerWatermelonConfigManager : Config::FeatureConfig<SummerWatermelonConfigManager>, MelonSheets {
    static constexpr const char* path = "Configs/SummerWatermelon/summerwatermelon";

    Config::Table<MelonPatchConfig> ConfigList{"summerwatermelonconfig"};

    SummerWatermelonConfigManager();
    const MelonMergeRewardConfig* MergeRewardOf(const Config::TableMergeItem& made) const override;
    const MelonFirstTimeRewardConfig* FirstPrizeOf(const Config::TableMergeItem& made) const override;
    void Check(SheetCheck& check);
};

}
