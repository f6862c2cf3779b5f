// What lies beside the board: bag, building bag, reward queue.
#include <algorithm>

#include "config/RewardLimit.h"
#include "config/global/GlobalConfigManager.h"
#include "game/economy/ExperenceModel.h"
#include "game/merge/model/BoardTools.h"
#include "platform/data/Json.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

using Config::GameConfigManager;

namespace {

using Items = StorageList<StorageMergeItem>;

constexpr int mostPlaces = 1000;  // A save may hold any number, and a bag's window shows all its places.

int CountOf(StorageMergeBoard* board, Items StorageMergeBoard::*list) {
    return board ? static_cast<int>((board->*list).Count()) : 0;
}

MergeItemPtr ItemOf(StorageMergeBoard* board, Items StorageMergeBoard::*list, int index) {
    return index >= 0 && index < CountOf(board, list) ? (board->*list)[static_cast<size_t>(index)] : nullptr;
}

MergeItemPtr Take(StorageMergeBoard* board, Items StorageMergeBoard::*list, int index) {
    MergeItemPtr item = ItemOf(board, list, index);
    if (item) (board->*list).RemoveAt(static_cast<size_t>(index));
    return item;
}

// What goes into a bag and out of it, for analytics.
void Report(Protocol::MergeEventType type, int id) {
    const TableMergeItem* row = RowOf(id);
    if (row)
        GameBIManager::Instance().SendMergeEvent({.MergeEventType = type, .itemAId = id, .ItemALevel = row->level});
}

// The whole record goes back, with all that the item had produced. Nothing is put onto another item. The bag tells of
// it only then, so that an order that wants the item never misses it.
void PutBack(Items StorageMergeBoard::*bag, int index, int emptyIndex, MergeBoardEnum boardId) {
    MergeManager& merge = MergeManager::Instance();
    if (!merge.GetBoardItem(emptyIndex, boardId) || merge.IsBoardItemExist(emptyIndex, boardId)) return;
    const MergeItemPtr item = Take(merge.GetStorageBoard(boardId), bag, index);
    if (!item) return;
    merge.SetBoardItem(emptyIndex, item, RefreshItemSource::bag, boardId, /*isDispatchEvent=*/false);
    merge.ResumeCd(emptyIndex, boardId);
    MergeEvent::MERGE_BAG_REFRESH.Raise();
    Report(Protocol::MERGE_ITEM_MOVE_BAG_TO_GAME, item->id);
}

}

int MergeManager::GetBagCapacity(MergeBoardEnum boardId) const {
    return std::clamp(BagGridCount(boardId), 0, mostPlaces);
}
int MergeManager::GetBagCount(MergeBoardEnum boardId) const {
    return CountOf(GetStorageBoard(boardId), &StorageMergeBoard::bags);
}
int MergeManager::GetLeftBagCount(MergeBoardEnum boardId) const {
    return std::max(GetBagCapacity(boardId) - GetBagCount(boardId), 0);
}
MergeItemPtr MergeManager::GetBagItem(int index, MergeBoardEnum boardId) const {
    return ItemOf(GetStorageBoard(boardId), &StorageMergeBoard::bags, index);
}

void MergeManager::AddBagItem(const MergeItemPtr& item, MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    if (!board || !item) return;
    board->bags.Add(item);
    mergeItemCountsDirty = true;
    MergeEvent::MERGE_BAG_REFRESH.Raise();
    Report(Protocol::MERGE_ITEM_MOVE_GAME_TO_BAG, item->id);
}

void MergeManager::RemoveBagItem(int index, MergeItemPtr& result, MergeBoardEnum boardId) {
    result = Take(GetStorageBoard(boardId), &StorageMergeBoard::bags, index);
    if (!result) return;
    mergeItemCountsDirty = true;
    MergeEvent::MERGE_BAG_REFRESH.Raise();
}
void MergeManager::RemoveBagItem(int index, MergeBoardEnum boardId) {
    MergeItemPtr removed;
    RemoveBagItem(index, removed, boardId);
    Recycle(std::move(removed));
}

int MergeManager::GetBuildingBagCapacity(MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    if (!board) return 0;
    if (board->buildingBagCapacity < 1)
        board->buildingBagCapacity =
            std::ranges::count_if(GameConfigManager::BagBuildingList, [](auto& slot) { return slot.CointCost < 1; });
    return std::min(board->buildingBagCapacity.Get(), mostPlaces);
}
int MergeManager::GetBuildingBagCount(MergeBoardEnum boardId) const {
    return CountOf(GetStorageBoard(boardId), &StorageMergeBoard::buildingBags);
}
MergeItemPtr MergeManager::GetBuildingBagItem(int index, MergeBoardEnum boardId) const {
    return ItemOf(GetStorageBoard(boardId), &StorageMergeBoard::buildingBags, index);
}

void MergeManager::AddBuildingBagItem(const MergeItemPtr& item, MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    if (!board || !item) return;
    board->buildingBags.Add(item);
    mergeItemCountsDirty = true;
    MergeEvent::MERGE_BAG_REFRESH.Raise();
    Report(Protocol::MERGE_ITEM_MOVE_GAME_TO_BAG, item->id);
}

void MergeManager::RemoveBuildingBagItem(int index, MergeItemPtr& result, MergeBoardEnum boardId) {
    result = Take(GetStorageBoard(boardId), &StorageMergeBoard::buildingBags, index);
    if (!result) return;
    mergeItemCountsDirty = true;
    MergeEvent::MERGE_BAG_REFRESH.Raise();
}
void MergeManager::RemoveBuildingBagItem(int index, MergeBoardEnum boardId) {
    MergeItemPtr removed;
    RemoveBuildingBagItem(index, removed, boardId);
    Recycle(std::move(removed));
}

int MergeManager::GetRewardCount(MergeBoardEnum boardId) const {
    return CountOf(GetStorageBoard(boardId), &StorageMergeBoard::rewards);
}
MergeItemPtr MergeManager::GetRewardItem(int index, MergeBoardEnum boardId) const {
    return ItemOf(GetStorageBoard(boardId), &StorageMergeBoard::rewards, index);
}

// Newcomers' rewards wait their turn; later ones come first.
void MergeManager::AddRewardItem(const MergeItemPtr& item, MergeBoardEnum boardId, int cout, bool inFirst) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    if (!board || !item || cout < 1) return;
    inFirst = inFirst ||
              ExperenceModel::Instance().GetLevel() >= Config::GlobalConfigManager::GetNumValue("reward_infirst_level");
    for (int i = 0; i < std::min(cout, Config::RewardLimit::MostPieces); ++i) {
        MergeItemPtr entry = item;
        if (i > 0) {
            entry = GetEmptyItem();
            (void)ReadJson(WriteJson(*item), *entry);
        }
        board->rewards.Insert(inFirst ? 0 : board->rewards.Count(), entry);
    }
    mergeItemCountsDirty = true;
    AddShowedItemId(item->id);
    RecordGetItem(item, boardId);
    if (!RowOf(item)) PutUnknownAside(boardId);
    MergeEvent::MERGE_REWARD_REFRESH.Raise();
}

void MergeManager::AddRewardItem(int id, MergeBoardEnum boardId, int cout, bool inFirst) {
    MergeItemPtr item = GetEmptyItem();
    item->id = id;
    item->state = MergeItemStatus::open;
    AddRewardItem(item, boardId, cout, inFirst);
}

void MergeManager::RemoveRewardItem(int index, MergeItemPtr& result, MergeBoardEnum boardId, bool isSendEvent) {
    result = Take(GetStorageBoard(boardId), &StorageMergeBoard::rewards, index);
    if (!result) return;
    mergeItemCountsDirty = true;
    if (isSendEvent) MergeEvent::MERGE_REWARD_REFRESH.Raise();
}
void MergeManager::RemoveRewardItem(int index, MergeBoardEnum boardId) {
    MergeItemPtr removed;
    RemoveRewardItem(index, removed, boardId);
    Recycle(std::move(removed));
}

void MergeManager::UseBgItem(int index, int emptyIndex, MergeBoardEnum boardId) {
    PutBack(&StorageMergeBoard::bags, index, emptyIndex, boardId);
}
void MergeManager::UseBuildingBgItem(int index, int emptyIndex, MergeBoardEnum boardId) {
    PutBack(&StorageMergeBoard::buildingBags, index, emptyIndex, boardId);
}

}
