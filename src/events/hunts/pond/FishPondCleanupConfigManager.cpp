#include "events/hunts/pond/FishPondCleanupConfigManager.h"

#include "config/SheetRules.h"
#include "config/merge/GameConfigManager.h"
#include "events/kit/packs/BadContents.h"
#include "events/kit/packs/PackRows.h"

namespace Game {

const FishPondCleanupConfig* FishPondCleanupConfigManager::PondAt(int level) const {
    return level < 0 ? nullptr : FishPondCleanupConfigList.At(static_cast<size_t>(level));
}

const FishPondCleanupBoard* FishPondCleanupConfigManager::CellAt(int level, int cell) const {
    const FishPondCleanupConfig* pond = PondAt(level);
    return pond ? CellOf(*pond, cell) : nullptr;
}

const FishPondCleanupBoard* FishPondCleanupConfigManager::CellOf(const FishPondCleanupConfig& pond, int cell) const {
    const FishPondCleanupBoard* first = nullptr;
    for (const FishPondCleanupBoard& row : FishPondCleanupBoardList) {
        if (row.Level != pond.Level) continue;
        if (row.Index == cell) return &row;
        if (!first) first = &row;
    }
    return first;
}

bool FishPondCleanupConfigManager::DropBadRows() {
    FishPondCleanupBoardList.Keep([](const FishPondCleanupBoard& cell) {
        return Config::GameConfigManager::GetItemConfig(cell.ItemId) != nullptr;
    });
    Config::Mend(FishPondCleanupBoardList, [](FishPondCleanupBoard& cell) {
        return PackRows::DropBadContents(cell.UnlockReward, cell.UnlockRewardCount);
    });
    Config::Mend(FishPondCleanupConfigList, [](FishPondCleanupConfig& pond) {
        const bool isLineMended = PackRows::DropBadContents(pond.RowReward, pond.RowRewardCount);
        const bool isDiagonalMended = PackRows::DropBadContents(pond.DiagonalsReward, pond.DiagonalsRewardCount);
        return PackRows::DropBadContents(pond.FullReward, pond.FullRewardCount) || isLineMended || isDiagonalMended;
    });
    return FishPondCleanupConfigList.Keep([this](const auto& pond) { return CellOf(pond, 0) != nullptr; }) &&
           Config::KeepRising(FishPondCleanupConfigList, &FishPondCleanupConfig::Level);
}

}
