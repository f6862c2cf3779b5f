#include "events/hunts/pond/FishPondCleanupConfigManager.h"

#include <algorithm>
#include <utility>

#include "config/SheetRules.h"
#include "config/merge/GameConfigManager.h"
#include "events/kit/packs/BadContents.h"
#include "events/kit/packs/PackRows.h"

namespace Game {

int FishPondCleanupConfigManager::CountPonds() const {
    return FishPondCleanupConfigList.IsEmpty() ? 0 : FishPondCleanupConfigList.end()[-1].Level + 1;
}

const FishPondCleanupConfig* FishPondCleanupConfigManager::PondAt(int level) const {
    auto pond =
        std::ranges::lower_bound(FishPondCleanupConfigList, level, {}, [](const auto& row) { return int{row.Level}; });
    return level < 0 || pond == FishPondCleanupConfigList.end() ? nullptr : pond;
}

const FishPondCleanupBoard* FishPondCleanupConfigManager::CellAt(int level, int cell) const {
    const FishPondCleanupBoard* own = CellOf(level, cell);
    const FishPondCleanupConfig* pond = PondAt(level);
    return own || !pond ? own : CellOf(pond->Level, cell);
}

const FishPondCleanupBoard* FishPondCleanupConfigManager::CellOf(int level, int cell) const {
    const FishPondCleanupBoard* first = nullptr;
    for (const FishPondCleanupBoard& row : FishPondCleanupBoardList) {
        if (row.Level != level) continue;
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
    // A level beyond all others is a slip, and would bring ponds that nobody has meant.
    const size_t ponds = FishPondCleanupConfigList.Count();
    auto isPond = [this, ponds](const FishPondCleanupConfig& pond) {
        return pond.Level >= 0 && std::cmp_less_equal(int{pond.Level}, ponds) && CellOf(pond.Level, 0);
    };
    return FishPondCleanupConfigList.Keep(isPond) &&
           Config::KeepRising(FishPondCleanupConfigList, &FishPondCleanupConfig::Level);
}

}
