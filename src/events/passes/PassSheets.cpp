#include "events/passes/PassSheets.h"

#include <algorithm>

#include "config/SheetRules.h"
#include "events/kit/packs/PackRows.h"

namespace Game {

namespace {

// A level may have nothing for one of its sides.
bool AreContentsOrNothing(const Ints& ids, const Ints& counts) {
    return ids.empty() || PackRows::AreContents(ids, counts);
}

}

// The levels of one range of players stand together and rise. The first may be reached from the start.
bool PassSheets::DropBadRows() {
    auto isLevel = [](const TableBattlePassReward& level) {
        return level.exchangeItemNum >= 0 && AreContentsOrNothing(level.normalRewardId, level.normalRewardNum) &&
               AreContentsOrNothing(level.keyRewardId, level.keyRewardNum);
    };
    std::vector<TableBattlePassLoopRewardConfig>& boxes = LoopRewards;
    std::erase_if(boxes, [](const auto& box) { return !PackRows::AreContents(box.rewardId, box.rewardNum); });
    return !Configs.IsEmpty() && Levels.Keep(isLevel) &&
           Config::KeepRising(Levels, &TableBattlePassReward::exchangeItemNum, Config::Rise::Always,
                              &TableBattlePassReward::levelRange) &&
           Tasks.Keep([](const TableBattlePassTask& task) { return task.number > 0; });
}

}
