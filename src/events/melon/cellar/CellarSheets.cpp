#include "events/melon/cellar/CellarSheets.h"

namespace Game {

MelonCellarSheets::MelonCellarSheets(const Keys& keys)
    : MelonSheets({keys.firstTime, keys.mergeReward, keys.package, keys.deletable, keys.orderReward}),
      ConfigList(keys.config),
      StageRewardList(keys.stageReward),
      LineRewardList(keys.lineReward),
      PackageRewardList(keys.packageReward),
      BoardList(keys.board) {}

bool MelonCellarSheets::DropBadRows() {
    auto arePairs = [](const auto& row) { return row.RewardId.size() == row.RewardNum.size(); };
    DropBadRewards();
    StageRewardList.Keep([&](const CellarStageReward& row) {  // a level may cost nothing or pay nothing, but not both
        return row.Exp >= 0 && (row.Exp > 0 || !row.RewardId.empty()) && arePairs(row);
    });
    LineRewardList.Keep(arePairs);
    return StageRewardList.IsGapless() && ConfigList.First() && !BoardList.IsEmpty();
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
