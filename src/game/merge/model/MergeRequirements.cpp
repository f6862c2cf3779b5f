// What orders ask for and take.
#include <algorithm>

#include "game/merge/model/BoardTools.h"

namespace Game {

namespace {

using ItemCounts = MergeManager::ItemCounts;

bool Any(const MergeItemPtr&) {
    return true;
}
bool Usable(const MergeItemPtr& item) {
    return MergeManager::IsOpen(item);
}

ItemCounts CountItems(const StorageList<StorageMergeItem>& items, bool (*counts)(const MergeItemPtr&)) {
    ItemCounts found;
    for (const MergeItemPtr& item : items)
        if (item->id > 0 && counts(item)) ++found[item->id];
    return found;
}

// One of these items was found: strikes it off. False when none is needed.
bool Strike(ItemCounts& need, int id) {
    int* left = need.Find(id);
    if (!left || *left < 1) return false;
    if (--*left < 1) need.Remove(id);
    return true;
}

// The places of the first items that serve.
std::vector<int> Serving(const StorageList<StorageMergeItem>& items, ItemCounts need,
                         bool (*counts)(const MergeItemPtr&)) {
    std::vector<int> places;
    for (size_t i = 0; i < items.Count() && !need.IsEmpty(); ++i)
        if (counts(items[i]) && Strike(need, items[i]->id)) places.push_back(static_cast<int>(i));
    return places;
}

}

const ItemCounts& MergeManager::GetMergeItemCounts(MergeBoardEnum boardId) {
    if (mergeItemCountsDirty || mergeItemCountsBoard != boardId) {
        StorageMergeBoard* board = GetStorageBoard(boardId);
        mergeItemCounts = board ? CountItems(board->items, Usable) : ItemCounts();
        mergeItemCountsBoard = boardId;
        mergeItemCountsDirty = false;
    }
    return mergeItemCounts;
}

ItemCounts MergeManager::GetBagItemCounts(MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? CountItems(board->bags, Any) : ItemCounts();
}
ItemCounts MergeManager::GetVipBagItemCounts(MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? CountItems(board->vipBags, Any) : ItemCounts();
}

bool MergeManager::IsCompleted(const ItemCounts& needCounts, MergeBoardEnum boardId) {
    const ItemCounts& have = GetMergeItemCounts(boardId);
    return std::ranges::all_of(needCounts, [&](const auto& need) { return have.Get(need.key) >= need.value; });
}

std::vector<int> MergeManager::GetBoardItemIndex(const ItemCounts& requirement, MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? Serving(board->items, requirement, Usable) : std::vector<int>();
}
std::vector<int> MergeManager::GetBagItemIndex(const ItemCounts& requirement, MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? Serving(board->bags, requirement, Any) : std::vector<int>();
}
std::vector<int> MergeManager::GetVipBagItemIndex(const ItemCounts& requirement, MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? Serving(board->vipBags, requirement, Any) : std::vector<int>();
}

bool MergeManager::ConsumeRequirement(ItemCounts& requirement, MergeBoardEnum boardId, bool checkHave) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    if (!board || requirement.IsEmpty()) return false;
    if (checkHave) {
        ItemCounts onBoard = GetMergeItemCounts(boardId), inBag = GetBagItemCounts(boardId),
                   inVipBag = GetVipBagItemCounts(boardId);
        for (const auto& [id, count] : requirement)
            if (onBoard.Get(id) + inBag.Get(id) + inVipBag.Get(id) < count) return false;
    }
    for (int i = 0; i < static_cast<int>(board->items.Count()) && !requirement.IsEmpty(); ++i)
        if (MergeItemPtr item = GetBoardItem(i, boardId); Usable(item) && Strike(requirement, item->id))
            RemoveBoardItem(i, boardId);
    for (int i = 0; i < GetBagCount(boardId) && !requirement.IsEmpty();)
        if (Strike(requirement, GetBagItem(i, boardId)->id))
            RemoveBagItem(i, boardId);
        else
            ++i;
    for (size_t i = 0; i < board->vipBags.Count() && !requirement.IsEmpty();)
        if (Strike(requirement, board->vipBags[i]->id)) {
            board->vipBags.RemoveAt(i);
            MergeEvent::MERGE_BAG_REFRESH.Raise();
        } else {
            ++i;
        }
    return true;
}

}
