#include "events/melon/cellar/CellarSheets.h"

#include <algorithm>

#include "config/merge/GameConfigManager.h"

namespace Game {

MelonCellarSheets::MelonCellarSheets(const Keys& keys)
    : MelonSheets({keys.firstTime, keys.mergeReward, keys.package, keys.deletable, keys.orderReward}),
      ConfigList(keys.config),
      StageRewardList(keys.stageReward),
      LineRewardList(keys.lineReward),
      PackageRewardList(keys.packageReward),
      BoardList(keys.board) {}

bool MelonCellarSheets::DropBadRows() {
    using std::ranges::all_of;
    auto isItem = [](int id) { return id < 1 || Config::GameConfigManager::GetItemConfig(id); };
    auto arePairs = [](const auto& row) { return row.RewardId.size() == row.RewardNum.size(); };
    auto isStage = [&](const CellarStageReward& row) { return row.Exp > 0 && arePairs(row); };
    DropBadRewards();
    StageRewardList.Keep(isStage);
    LineRewardList.Keep(arePairs);
    return StageRewardList.IsGapless() && ConfigList.First() && !BoardList.IsEmpty() &&
           all_of(BoardList, [&](const CellarGrid& row) {
               return isItem(row.ItemId) && all_of(row.ReplaceItem, isItem);  // a missing row would shift the others
           });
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
