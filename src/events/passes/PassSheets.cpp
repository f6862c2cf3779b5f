#include "events/passes/PassSheets.h"

#include <algorithm>

#include "config/SheetRules.h"
#include "events/kit/packs/BadContents.h"

namespace Game {

// The levels of one range of players stand together and rise. The first may be reached from the start, and a level may
// have nothing for one of its sides. A prize that this version does not know costs no other.
bool PassSheets::DropBadRows() {
    Config::Mend(Levels, [](TableBattlePassReward& level) {
        const bool isFreeSideMended = PackRows::DropBadContents(level.normalRewardId, level.normalRewardNum);
        return PackRows::DropBadContents(level.keyRewardId, level.keyRewardNum) || isFreeSideMended;
    });
    std::vector<TableBattlePassLoopRewardConfig>& boxes = LoopRewards;
    for (auto& box : boxes) PackRows::DropBadContents(box.rewardId, box.rewardNum);
    std::erase_if(boxes, [](const auto& box) { return box.rewardId.empty(); });
    return !Configs.IsEmpty() &&
           Levels.Keep([](const TableBattlePassReward& level) { return level.exchangeItemNum >= 0; }) &&
           Config::KeepRising(Levels, &TableBattlePassReward::exchangeItemNum, Config::Rise::Always,
                              &TableBattlePassReward::levelRange) &&
           Tasks.Keep([](const TableBattlePassTask& task) { return task.number > 0; });
}

}
