#include "events/passes/PassSheets.h"

#include <algorithm>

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
    const TableBattlePassReward* below = nullptr;
    auto isLevel = [&](const TableBattlePassReward& level) {
        const bool isFirst = !below || below->levelRange != level.levelRange;
        if (level.exchangeItemNum <= (isFirst ? -1 : int{below->exchangeItemNum}) ||
            !AreContentsOrNothing(level.normalRewardId, level.normalRewardNum) ||
            !AreContentsOrNothing(level.keyRewardId, level.keyRewardNum))
            return false;
        below = &level;
        return true;
    };
    std::vector<TableBattlePassLoopRewardConfig>& boxes = LoopRewards;
    std::erase_if(boxes, [](const auto& box) { return !PackRows::AreContents(box.rewardId, box.rewardNum); });
    return !Configs.IsEmpty() && Levels.Keep(isLevel) &&
           Tasks.Keep([](const TableBattlePassTask& task) { return task.number > 0; });
}

}
