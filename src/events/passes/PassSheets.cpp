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
bool PassSheets::IsSound() const {
    const TableBattlePassConfig* config = Configs.First();
    if (!config || Levels.IsEmpty() || Tasks.IsEmpty()) return false;
    for (size_t i = 0; i < Levels.Count(); ++i) {
        const TableBattlePassReward& level = Levels[i];
        if (!AreContentsOrNothing(level.normalRewardId, level.normalRewardNum)) return false;
        if (!AreContentsOrNothing(level.keyRewardId, level.keyRewardNum)) return false;
        bool isFirst = i == 0 || Levels[i - 1].levelRange != level.levelRange;
        if (level.exchangeItemNum <= (isFirst ? -1 : int{Levels[i - 1].exchangeItemNum})) return false;
    }
    return std::ranges::all_of(Tasks, [](const TableBattlePassTask& task) { return task.number > 0; }) &&
           std::ranges::all_of(LoopRewards, [](const TableBattlePassLoopRewardConfig& box) {
               return PackRows::AreContents(box.rewardId, box.rewardNum);
           });
}

}
