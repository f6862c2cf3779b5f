// What the player has seen, owned and done, and what eat-buildings have eaten.
#include <algorithm>

#include "config/global/GlobalConfigManager.h"
#include "config/order/OrderConfigManager.h"
#include "game/economy/ExperenceModel.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "platform/data/Field.h"
#include "platform/data/Json.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

bool MergeManager::IsShowedItemId(int id) const {
    return unlockItems().unlockIds.Contains(id);
}
bool MergeManager::IsUnlockLines(int line) const {
    return unlockItems().unlockLines.Contains(line);
}
bool MergeManager::IsUnLockMergeItem(int id) const {
    return unlockItems().gainItemIds.ContainsKey(id);
}
void MergeManager::AddUnlockMergeItem(int id) {
    unlockItems().gainItemIds.Set(id, id);
}
void MergeManager::RemoveUnLockMergeItem(int id) {
    unlockItems().gainItemIds.Remove(id);
    unlockItems().galleryAwarded.Remove(id);
}

bool MergeManager::IsItemGetGalleryAwards(int id) const {
    return unlockItems().galleryAwarded.Contains(id);
}
bool MergeManager::IsGalleryAwardWaiting(int id) const {
    return ExperenceModel::Instance().GetLevel() >= Config::GlobalConfigManager::GetNumValue("gallery_unlock") &&
           IsShowedItemId(id) && MergeConfigManager::IsHaveGalleryAwards(id) && !IsItemGetGalleryAwards(id);
}
void MergeManager::RecordItemGalleryAwards(int id) {
    if (!IsItemGetGalleryAwards(id)) unlockItems().galleryAwarded.Add(id);
}
bool MergeManager::IsGalleryShowRedPoint() const {
    return std::ranges::any_of(unlockItems().unlockIds, [this](int id) { return IsGalleryAwardWaiting(id); });
}
bool MergeManager::IsGalleryShowRedPoint(int line) const {
    const TableMergeLine* row = MergeConfigManager::GetMergeLineByLine(line);
    return row && std::ranges::any_of(row->output, [this](int id) { return IsGalleryAwardWaiting(id); });
}

void MergeManager::AddMergeCount(int id, MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    if (!board) return;
    board->mergeCounts.Set(id, board->mergeCounts.Get(id) + 1);
    ++board->mergeCount;
}
void MergeManager::ClearMergeCount(int id, MergeBoardEnum boardId) {
    if (StorageMergeBoard* board = GetStorageBoard(boardId)) board->mergeCounts.Remove(id);
}
int MergeManager::GetMergeCount(MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? board->mergeCount : 0;
}
void MergeManager::AddFinishTaskCount(MergeBoardEnum boardId) {
    if (StorageMergeBoard* board = GetStorageBoard(boardId)) ++board->finishTaskCount;
}
int MergeManager::GetFinishTaskCount(MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? board->finishTaskCount : 0;
}
void MergeManager::AddDecoCount(MergeBoardEnum boardId) {
    if (StorageMergeBoard* board = GetStorageBoard(boardId)) ++board->decoCount;
}
int MergeManager::GetDecoCount(MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? board->decoCount : 0;
}

bool MergeManager::IsCanSold(int id) {
    const TableMergeItem* row = RowOf(id);
    return !row || row->sold_gold >= 0;
}

MergeManager::ItemCounts MergeManager::GetCodeCountMap(bool includeBoard, bool includeCache, bool includeBag,
                                                       bool ignoreOrder) const {
    ItemCounts counts;
    StorageMergeBoard* board = GetStorageBoard(MergeBoardEnum::Main);
    if (!board || mergeBoardId1 != MergeBoardEnum::Main) return counts;
    auto add = [&](const StorageList<StorageMergeItem>& list, bool onlyUsable) {
        for (const MergeItemPtr& item : list)
            if (item->id > 0 && (!onlyUsable || IsOpen(item)) &&
                (ignoreOrder || Config::OrderConfigManager::Instance().IsOrderItem(item->id)))
                ++counts[item->id];
    };
    if (includeBoard) add(board->items, /*onlyUsable=*/true);
    if (includeCache) add(board->rewards, /*onlyUsable=*/false);
    if (includeBag) add(board->bags, /*onlyUsable=*/false);
    return counts;
}

std::map<int, std::vector<int>> MergeManager::GetCodeLevelMap(bool includeBoard, bool includeCache, bool includeBag,
                                                              int filterLine) const {
    std::map<int, std::vector<int>> levels;
    for (const auto& [id, count] : GetCodeCountMap(includeBoard, includeCache, includeBag, /*ignoreOrder=*/false))
        if (const TableMergeItem* row = RowOf(id); row && (filterLine < 1 || row->in_line != filterLine))
            levels[row->level].push_back(id);
    return levels;
}

void MergeManager::SendMergeBoardBI(MergeBoardEnum boardId) {
    struct MergeBoardDataStruct {
        Field<int> EmptyBoardGridCount{"EmptyBoardGridCount"};
        Field<int> EmptyBagGridCount{"EmptyBagGridCount"};
        Field<int> UnlockBagGridCount{"UnlockBagGridCount"};
        Field<int> EmptyBuildBagGridCount{"EmptyBuildBagGridCount"};
        Field<int> UnlockBuildBagGridCount{"UnlockBuildBagGridCount"};
        Field<ItemCounts> BoardItems{"BoardItems"};
        Field<ItemCounts> BagItems{"BagItems"};
        Field<ItemCounts> BuildBagItems{"BuildBagItems"};
    } data;
    data.EmptyBoardGridCount = LeftEmptyGridCount(boardId);
    data.EmptyBagGridCount = LeftBagEmptyGridCount(boardId);
    data.UnlockBagGridCount = BagGridCount(boardId);
    data.EmptyBuildBagGridCount = LeftBuildBagEmptyGridCount(boardId);
    data.UnlockBuildBagGridCount = BuildBagGridCount(boardId);
    if (StorageMergeBoard* board = GetStorageBoard(boardId)) {
        auto count = [](const StorageList<StorageMergeItem>& list, ItemCounts& counts) {
            for (const MergeItemPtr& item : list)
                if (item->state > 0 && item->id > 0) ++counts[item->id];
        };
        count(board->items, data.BoardItems);
        count(board->bags, data.BagItems);
        count(board->buildingBags, data.BuildBagItems);
    }
    GameBIManager::Instance().SendGameEvent(
        Protocol::GAME_EVENT_CHECKERBOARD2, std::to_string(data.EmptyBoardGridCount),
        std::to_string(data.EmptyBagGridCount), std::to_string(data.UnlockBagGridCount),
        {{"data1", WriteJson(data)},
         {"buildBagCount", std::to_string(data.UnlockBuildBagGridCount)},
         {"buildBagLeft", std::to_string(data.EmptyBuildBagGridCount)}});
}

void MergeManager::BuildEat(const MergeItemPtr& item, int mergeId) {
    if (item) item->eatBuildingDic.Set(mergeId, item->eatBuildingDic.Get(mergeId) + 1);
}
bool MergeManager::IsBuildEat(const MergeItemPtr& item, int mergeId) {
    return item && item->eatBuildingDic.ContainsKey(mergeId);
}
bool MergeManager::IsEatAllFood(const MergeItemPtr& item) {
    const TableMergeItem* row = RowOf(item);
    return row && !row->produce_cost.empty() &&
           std::ranges::all_of(row->produce_cost, [&](int id) { return IsBuildEat(item, id); });
}
float MergeManager::GetEatProgress(const MergeItemPtr& item, const TableMergeItem* row) {
    if (!item || !row || row->produce_cost.empty()) return 0;
    return static_cast<float>(item->eatBuildingDic.Count()) / static_cast<float>(row->produce_cost.size());
}

}
