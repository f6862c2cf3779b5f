#include "events/melon/cellar/CellarSheets.h"

namespace Game {

MelonCellarSheets::MelonCellarSheets(const Keys& keys)
    : MelonSheets({keys.firstTime, keys.mergeReward, keys.package, keys.deletable, keys.orderReward}),
      ConfigList(keys.config),
      StageRewardList(keys.stageReward),
      LineRewardList(keys.lineReward),
      PackageRewardList(keys.packageReward),
      BoardList(keys.board) {}

void MelonCellarSheets::Check(SheetCheck& check) {
    using Stage = CellarStageReward;
    using Line = CellarLineReward;
    check.HasRows(ConfigList, BoardList);
    CheckBoard(check, BoardList);
    check.Rewards(ConfigList, &CellarConfig::CollectAllReward, &CellarConfig::CollectAllRewardCount);
    check.Counted(StageRewardList, &Stage::Id);
    check.Each(StageRewardList, &Stage::Exp, "0 or more", [](int exp) { return exp >= 0; });
    check.Rewards(StageRewardList, &Stage::RewardId, &Stage::RewardNum);
    check.Each(LineRewardList, &Line::Id, "a line of items", HasItems);
    check.Rewards(LineRewardList, &Line::RewardId, &Line::RewardNum);
    CheckSteps(check, PackageRewardList);
    CheckRewards(check);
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
