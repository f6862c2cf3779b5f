#include "events/melon/cellar/CellarSheets.h"

#include <algorithm>

#include "config/SheetRules.h"
#include "events/kit/packs/BadContents.h"
#include "events/kit/packs/PackRows.h"

namespace Game {

MelonCellarSheets::MelonCellarSheets(const Keys& keys)
    : MelonSheets({keys.firstTime, keys.mergeReward, keys.package, keys.deletable, keys.orderReward}),
      ConfigList(keys.config),
      StageRewardList(keys.stageReward),
      LineRewardList(keys.lineReward),
      PackageRewardList(keys.packageReward),
      BoardList(keys.board) {}

bool MelonCellarSheets::DropBadRows() {
    auto mend = [](auto& row) { return PackRows::DropBadContents(row.RewardId, row.RewardNum); };
    DropBadSteps(PackageRewardList);
    DropBadRewards();
    Config::Mend(StageRewardList, mend);
    Config::Mend(LineRewardList, mend);
    Config::Mend(ConfigList, [](CellarConfig& row) {
        return PackRows::DropBadContents(row.CollectAllReward, row.CollectAllRewardCount);
    });
    StageRewardList.Keep([](const CellarStageReward& row) { return row.Exp >= 0; });
    Config::KeepRising(StageRewardList, &CellarStageReward::Id);
    FillMissingCells(BoardList);
    return ConfigList.First() && !BoardList.IsEmpty();
}

const CellarStageReward* MelonCellarSheets::FindStage(int level) const {
    auto stage = std::ranges::lower_bound(StageRewardList, level, {}, [](const auto& row) { return int{row.Id}; });
    return stage == StageRewardList.end() ? nullptr : stage;
}

SummerWatermelonFourConfigManager::SummerWatermelonFourConfigManager()
    : MelonCellarSheets({.config = "summerwatermelonfourconfig",
                         .firstTime = "summerwatermelonfourfirsttimerewardconfig",
                         .deletable = "summerwatermelonfourdeleitemconfig",
                         .stageReward = "summerwatermelonfourstagerewardconfig",
                         .lineReward = "summerwatermelonfourmergelinerewardconifig",
                         .mergeReward = "summerwatermelonfourmergerewardconfig",
                         .package = "summerwatermelonfourpackageconfig",
                         .packageReward = "summerwatermelonfourpackagereward",
                         .board = "bigboardgridfour",
                         .orderReward = "orderrewardfour"}) {}

SummerWatermelonSixConfigManager::SummerWatermelonSixConfigManager()
    : MelonCellarSheets({.config = "summerwatermelonsixconfig",
                         .firstTime = "summerwatermelonsixfirsttimerewardconfig",
                         .deletable = "summerwatermelonsixdeleitemconfig",
                         .stageReward = "summerwatermelonsixstagerewardconfig",
                         .lineReward = "summerwatermelonsixmergelinerewardconifig",
                         .mergeReward = "summerwatermelonsixmergerewardconfig",
                         .package = "summerwatermelonsixpackageconfig",
                         .packageReward = "summerwatermelonsixpackagereward",
                         .board = "bigboardgridsix",
                         .orderReward = "orderrewardsix"}) {}

}
