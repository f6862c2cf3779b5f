#pragma once
// The sheets of the melon events with a cellar. Both editions have the same rows under different names.
#include "events/melon/MelonSheets.h"

namespace Game {

// Only the first row counts.
struct CellarConfig {
    static constexpr int anyLine = -1;

    Field<int> Id{"Id"};
    Field<int> Hoe{"Hoe"};  // hoes at the start of a run
    // The lines whose items are paid at the end. A sheet without the column pays them all.
    Field<Config::Ints> RecycleItems{"RecycleItems", {anyLine}};
    Field<Config::Ints> CollectAllReward{"CollectAllReward"};  // for the whole album
    Field<Config::Ints> CollectAllRewardCount{"CollectAllRewardCount"};
};

struct CellarStageReward {
    Field<int> Id{"Id"};    // the level, from 1
    Field<int> Exp{"Exp"};  // what completes it
    Field<Config::Ints> RewardId{"RewardId"};
    Field<Config::Ints> RewardNum{"RewardNum"};
};

// A line of the album.
struct CellarLineReward {
    Field<int> Id{"Id"};
    Field<int> Level{"Level"};
    Field<Config::Ints> RewardId{"RewardId"};  // when each of its items has been found and tapped
    Field<Config::Ints> RewardNum{"RewardNum"};
    Field<std::string> ShowName{"ShowName"};
};

// A cell, from the lowest row up.
struct CellarGrid {
    Field<int> Id{"Id"};
    Field<int> ItemId{"ItemId"};
    Field<int> State{"State"};
    Field<int> UnlockState{"UnlockState"};
    Field<Config::Ints> ReplaceItem{"ReplaceItem"};  // what one hit after another makes of it
};

class MelonCellarSheets : public MelonSheets {
public:
    struct Keys {
        const char *config, *firstTime, *deletable, *stageReward, *lineReward, *mergeReward, *package, *packageReward,
            *board, *orderReward;
    };

    Config::Table<CellarConfig> ConfigList;
    Config::Table<CellarStageReward> StageRewardList;
    Config::Table<CellarLineReward> LineRewardList;
    Config::Table<MelonPackageReward> PackageRewardList;
    Config::Table<CellarGrid> BoardList;

    void Check(SheetCheck& check);
    const CellarStageReward* FindStage(int level) const { return StageRewardList.Find(level); }  // null after the last
    std::vector<MelonPackStep> StepsOf(const MelonPackageConfig& package) const override {
        return StepsAmong(PackageRewardList, package);
    }
    bool HaveSteps() const override { return true; }

protected:
    explicit MelonCellarSheets(const Keys& keys);
};

struct SummerWatermelonFourConfigManager : Config::FeatureConfig<SummerWatermelonFourConfigManager>, MelonCellarSheets {
    static constexpr const char* path = "Configs/SummerWatermelonFour/summerwatermelonfour";
    SummerWatermelonFourConfigManager();
};

struct SummerWatermelonSixConfigManager : Config::FeatureConfig<SummerWatermelonSixConfigManager>, MelonCellarSheets {
    static constexpr const char* path = "Configs/SummerWatermelonSix/summerwatermelonsix";
    SummerWatermelonSixConfigManager();
};

}
