#pragma once
#include "game/merge/model/MergeManager.h"

namespace Game::EventTrials {

// Orders ask only for what the player can produce, and a player who skipped the tutorial has no producer yet.
inline void ProvideProducer() {
    constexpr int appleTree = 100004;
    MergeManager& merge = MergeManager::Instance();
    if (merge.IsUnLockMergeItem(appleTree)) return;
    if (int cell = merge.FindEmptyGrid(0, MergeBoardEnum::Main); cell >= 0)
        merge.SetNewBoardItem(cell, appleTree, MergeItemStatus::open, RefreshItemSource::rewards, MergeBoardEnum::Main);
}

}
