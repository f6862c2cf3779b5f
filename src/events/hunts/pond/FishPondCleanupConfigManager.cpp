#include "events/hunts/pond/FishPondCleanupConfigManager.h"

#include "config/merge/GameConfigManager.h"
#include "events/hunts/pond/PondLines.h"

namespace Game {

const FishPondCleanupConfig* FishPondCleanupConfigManager::PondAt(int level) const {
    return level < 0 ? nullptr : FishPondCleanupConfigList.At(static_cast<size_t>(level));
}

const FishPondCleanupBoard* FishPondCleanupConfigManager::CellAt(int level, int cell) const {
    for (const FishPondCleanupBoard& row : FishPondCleanupBoardList)
        if (row.Level == level && row.Index == cell) return &row;
    return nullptr;
}

void FishPondCleanupConfigManager::Check(SheetCheck& check) {
    using Pond = FishPondCleanupConfig;
    using Cell = FishPondCleanupBoard;
    check.HasRows(FishPondCleanupConfigList);
    check.Counted<0>(FishPondCleanupConfigList, &Pond::Level);
    check.Counted<0>(FishPondCleanupBoardList, &Cell::Index, &Cell::Level);
    check.Each(FishPondCleanupConfigList, &Pond::Level, "a pond with all its cells", [this](int level) {
        return std::ranges::count(FishPondCleanupBoardList, level, &Cell::Level) == PondLines::Cells;
    });
    check.Each(FishPondCleanupConfigList, &Pond::UnlockConsume, "a price",
               [](const Pond& pond) { return pond.Price() >= 0; });
    check.Rewards(FishPondCleanupConfigList, &Pond::RowReward, &Pond::RowRewardCount);
    check.Rewards(FishPondCleanupConfigList, &Pond::DiagonalsReward, &Pond::DiagonalsRewardCount);
    check.Rewards(FishPondCleanupConfigList, &Pond::FullReward, &Pond::FullRewardCount);
    check.Each(FishPondCleanupBoardList, &Cell::ItemId, "an item", Config::GameConfigManager::GetItemConfig);
    check.Rewards(FishPondCleanupBoardList, &Cell::UnlockReward, &Cell::UnlockRewardCount);
}

}
