#pragma once
// The sheets of Pond Tidy.
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "game/economy/ResData.h"

namespace Game {

// One pond. They are tidied in the order of the sheet.
struct FishPondCleanupConfig {
    Field<int> Id{"Id"};
    Field<int> Level{"Level"};                   // from 0
    Field<Config::Ints> RowReward{"RowReward"};  // for each row and each column
    Field<Config::Ints> RowRewardCount{"RowRewardCount"};
    Field<Config::Ints> DiagonalsReward{"DiagonalsReward"};
    Field<Config::Ints> DiagonalsRewardCount{"DiagonalsRewardCount"};
    Field<Config::Ints> FullReward{"FullReward"};  // the window shows the first one of each
    Field<Config::Ints> FullRewardCount{"FullRewardCount"};
    Field<Config::Ints> UnlockConsume{"UnlockConsume"};  // the second number is a price in gems

    int Price() const { return UnlockConsume.size() > 1 ? UnlockConsume[1] : 0; }
};

// One cell of a pond.
struct FishPondCleanupBoard {
    Field<int> Id{"Id"};
    Field<int> Index{"Index"};    // row by row, in the order of the sheet
    Field<int> ItemId{"ItemId"};  // is asked for
    Field<int> Level{"Level"};
    Field<Config::Ints> UnlockReward{"UnlockReward"};
    Field<Config::Ints> UnlockRewardCount{"UnlockRewardCount"};
    Field<int> Fishpondtoken{"Fishpondtoken"};  // lilies that do instead of the item; 0 if none do
};

struct FishPondCleanupConfigManager : Config::FeatureConfig<FishPondCleanupConfigManager> {
    static constexpr const char* path = "Configs/FishPondCleanup/FishPondCleanup";
    Config::Table<FishPondCleanupConfig> FishPondCleanupConfigList{"fishpondcleanupconfig"};
    Config::Table<FishPondCleanupBoard> FishPondCleanupBoardList{"fishpondcleanupboard"};

    int CountPonds() const { return static_cast<int>(FishPondCleanupConfigList.Count()); }
    const FishPondCleanupConfig* PondAt(int level) const;  // null without one
    const FishPondCleanupBoard* CellAt(int level, int cell) const;
    void Check(SheetCheck& check);
};

}
