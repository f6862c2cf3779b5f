#include "events/hunts/pond/FishPondCleanupConfigManager.h"

#include <algorithm>

#include "config/merge/GameConfigManager.h"
#include "events/hunts/HuntSheets.h"
#include "events/hunts/pond/PondLines.h"

namespace Game {

const FishPondCleanupConfig* FishPondCleanupConfigManager::PondAt(int level) const {
    const auto* row = std::ranges::find_if(FishPondCleanupConfigList, [=](auto& pond) { return pond.Level == level; });
    return row == FishPondCleanupConfigList.end() ? nullptr : row;
}

const FishPondCleanupBoard* FishPondCleanupConfigManager::CellAt(int level, int cell) const {
    const auto* row = std::ranges::find_if(FishPondCleanupBoardList,
                                           [=](auto& board) { return board.Level == level && board.Index == cell; });
    return row == FishPondCleanupBoardList.end() ? nullptr : row;
}

// A pond lacks nothing, and none may be missing between two others.
bool FishPondCleanupConfigManager::DropBadRows() {
    using HuntSheets::ArePrizes;
    FishPondCleanupBoardList.Keep([](const FishPondCleanupBoard& cell) {
        return Config::GameConfigManager::GetItemConfig(cell.ItemId) &&
               ArePrizes(cell.UnlockReward, cell.UnlockRewardCount);
    });
    auto isPond = [this](const FishPondCleanupConfig& pond) {
        if (PondAt(pond.Level) != &pond) return false;  // another one has its place
        for (int cell = 0; cell < PondLines::Cells; ++cell)
            if (!CellAt(pond.Level, cell)) return false;
        return ArePrizes(pond.RowReward, pond.RowRewardCount) &&
               ArePrizes(pond.DiagonalsReward, pond.DiagonalsRewardCount) &&
               ArePrizes(pond.FullReward, pond.FullRewardCount);
    };
    int level = 0;
    return FishPondCleanupConfigList.Keep(isPond) &&
           std::ranges::all_of(FishPondCleanupConfigList, [&](const auto& pond) { return pond.Level == level++; });
}

}
