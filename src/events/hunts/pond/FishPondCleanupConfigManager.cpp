#include "events/hunts/pond/FishPondCleanupConfigManager.h"

#include <algorithm>

#include "config/merge/GameConfigManager.h"
#include "events/hunts/pond/PondLines.h"
#include "events/kit/packs/PackRows.h"

namespace Game {

using std::ranges::all_of;

const FishPondCleanupConfig* FishPondCleanupConfigManager::PondAt(int level) const {
    const auto* row = std::ranges::find_if(FishPondCleanupConfigList, [=](auto& pond) { return pond.Level == level; });
    return row == FishPondCleanupConfigList.end() ? nullptr : row;
}

const FishPondCleanupBoard* FishPondCleanupConfigManager::CellAt(int level, int cell) const {
    const auto* row = std::ranges::find_if(FishPondCleanupBoardList,
                                           [=](auto& board) { return board.Level == level && board.Index == cell; });
    return row == FishPondCleanupBoardList.end() ? nullptr : row;
}

bool FishPondCleanupConfigManager::IsSound() const {
    int level = 0;
    auto isPond = [&](const FishPondCleanupConfig& pond) {
        bool hasCells = true;
        for (int cell = 0; cell < PondLines::Cells; ++cell) hasCells = hasCells && CellAt(level, cell);
        return pond.Level == level++ && hasCells && PackRows::AreContents(pond.RowReward, pond.RowRewardCount) &&
               PackRows::AreContents(pond.DiagonalsReward, pond.DiagonalsRewardCount) &&
               PackRows::AreContents(pond.FullReward, pond.FullRewardCount);
    };
    return !FishPondCleanupConfigList.IsEmpty() && all_of(FishPondCleanupConfigList, isPond) &&
           all_of(FishPondCleanupBoardList, [](const FishPondCleanupBoard& cell) {
               return Config::GameConfigManager::GetItemConfig(cell.ItemId) && cell.Fishpondtoken > 0 &&
                      PackRows::AreContents(cell.UnlockReward, cell.UnlockRewardCount);
           });
}

}
