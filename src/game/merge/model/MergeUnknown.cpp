// What the boards hold and the item table does not know. The table may have lost a part for a while, so only an item
// that the settings name as withdrawn goes; all others wait beside their board until their rows are back.
#include <algorithm>
#include <array>

#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"

namespace Game {

using Config::GameConfigManager;

namespace {

using Items = StorageList<StorageMergeItem>;

// A place is the number of the list, times this, and the index in it.
constexpr int longestList = 100'000;
enum ListNumber { InCells, InBag, InBuildingBag, InVipBag, InQueue };

std::array<Items*, 5> ListsOf(StorageMergeBoard& board) {
    return {&board.items, &board.bags, &board.buildingBags, &board.vipBags, &board.rewards};
}

bool IsKnown(const MergeItemPtr& item) {
    return item->id < 1 || RowOf(item);
}

template <class Test>
void Drop(StorageList<int>& ids, Test isGone) {
    if (std::ranges::any_of(ids, isGone)) ids.RemoveAll(isGone);
}

}

// A withdrawn item becomes the highest star.
void MergeManager::ReMapOldIds(MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    const TableMergeItem* replacement = MergeConfigManager::GetLevelItem(MergeItemType::exp, -1);
    if (!board || !replacement) return;
    auto replaceIn = [&](Items& list) {
        for (const MergeItemPtr& item : list)
            if (MergeConfigManager::IsWithdrawn(item->id)) item->id = replacement->id;
    };
    for (Items* list : ListsOf(*board)) replaceIn(*list);
    replaceIn(board->unknownItems->things);
}

void MergeManager::RemoveDeletedIds() {
    Drop(unlockItems().unlockIds, MergeConfigManager::IsWithdrawn);
}

void MergeManager::PutUnknownAside(MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    if (!board || GameConfigManager::MergeItemList.IsEmpty()) return;
    auto& aside = *board->unknownItems;
    size_t before = aside.things.Count();
    for (int cell = static_cast<int>(board->items.Count()); cell-- > 0;) {
        MergeItemPtr item = GetBoardItem(cell, boardId);
        if (IsKnown(item)) continue;
        RemoveBoardItem(cell, item, boardId);
        aside.Add(item, cell);
    }
    auto lists = ListsOf(*board);
    for (int number : {InBag, InBuildingBag, InVipBag, InQueue})
        aside.TakeFrom(*lists[static_cast<size_t>(number)], IsKnown, number * longestList);
    if (aside.things.Count() == before) return;
    Log::Warning("{0} items of the merge board {1} wait for their rows", aside.things.Count(), int(boardId));
    AnnounceLists();
}

void MergeManager::BringKnownBack(MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    if (!board || board->unknownItems->things.IsEmpty()) return;
    board->unknownItems->GiveBack([&](const MergeItemPtr& item, int place) {
        if (!IsKnown(item)) return false;
        int number = place / longestList, index = place % longestList;
        if (number == InCells) {
            int cell = FindEmptyGrid(index, boardId);
            if (cell >= 0) return SetBoardItem(cell, item, RefreshItemSource::notDeal, boardId), true;
            if (boardId != MergeBoardEnum::Main) return false;  // only the main board shows its queue
        }
        if (number == InCells || (number == InBag && IsBagFull(boardId))) number = InQueue;
        Items& list = *ListsOf(*board)[static_cast<size_t>(number)];
        list.Insert(std::min(static_cast<size_t>(index), list.Count()), item);
        return true;
    });
    AnnounceLists();
}

void MergeManager::AnnounceLists() {
    mergeItemCountsDirty = true;
    MergeEvent::MERGE_BAG_REFRESH.Raise();
    MergeEvent::MERGE_REWARD_REFRESH.Raise();
}

}
