// Taking items away, and where there is room.
#include <algorithm>
#include <unordered_map>

#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeBoardView.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

bool IsFree(const MergeItemPtr& item) {
    return item && item->id == -1 && !Is(item, MergeItemStatus::hidden);
}

}

void MergeManager::RemoveBoardItem(int index, MergeItemPtr& result, MergeBoardEnum boardId, bool sendEvent) {
    result = GetBoardItem(index, boardId);
    if (!result) return;
    MergeItemPtr empty = GetEmptyItem();
    empty->id = -1;
    empty->state = MergeItemStatus::open;
    GetStorageBoard(boardId)->items.Set(static_cast<size_t>(index), empty);
    mergeItemCountsDirty = true;
    if (sendEvent) MergeEvent::MERGE_BOARD_REFRESH.Raise({boardId, index, -1, RefreshItemSource::remove, result->id});
}

void MergeManager::RemoveBoardItem(int index, MergeBoardEnum boardId, bool sendEvent) {
    MergeItemPtr removed;
    RemoveBoardItem(index, removed, boardId, sendEvent);
    Recycle(std::move(removed));
}

bool MergeManager::ReplaceItems(MergeBoardEnum boardId, const std::function<int(const MergeItemPtr&)>& next) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    if (!board) return false;
    MergeBoardView* view = MergeBoardView::Of(boardId);
    auto becomes = [&](const MergeItemPtr& item) { return item->id > 0 ? next(item) : int(item->id); };
    // Dropping the held item may swap or merge cells, so it comes before the walk.
    if (view && std::ranges::any_of(board->items, [&](const MergeItemPtr& item) { return becomes(item) != item->id; }))
        view->RestoreInput();
    bool onBoard = false;
    for (int i = 0; i < static_cast<int>(board->items.Count()); ++i) {
        MergeItemPtr item = GetBoardItem(i, boardId);
        int id = becomes(item);
        if (id == item->id) continue;
        onBoard = true;
        if (view) view->PlayLeaving(i);
        item = nullptr;
        if (id > 0)
            SetBoardItem(i, id, MergeItemStatus::open, RefreshItemSource::notDeal, boardId);
        else
            RemoveBoardItem(i, boardId);
    }
    // Those that wait elsewhere keep their place.
    auto replaceIn = [&](StorageList<StorageMergeItem>& list) {
        bool found = false;
        for (size_t i = list.Count(); i-- > 0;) {
            int id = becomes(list[i]);
            if (id == list[i]->id) continue;
            found = mergeItemCountsDirty = true;
            if (id > 0)
                list[i]->id = id;
            else
                list.RemoveAt(i);
        }
        return found;
    };
    bool inQueue = replaceIn(board->rewards), inBag = replaceIn(board->bags);
    if (inQueue) MergeEvent::MERGE_REWARD_REFRESH.Raise();
    if (inBag) {
        MergeEvent::MERGE_BAG_REFRESH.Raise();
        if (UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupMergePackage))  // it shows what was there
            UIManager::Instance().CloseWindow(UINameConst::UIPopupMergePackage);
    }
    return onBoard || inQueue || inBag;
}

bool MergeManager::RemoveAllItemByType(MergeItemType itemType, MergeBoardEnum boardId) {
    return ReplaceItems(boardId,
                        [&](const MergeItemPtr& item) { return IsType(RowOf(item), itemType) ? 0 : int(item->id); });
}

bool MergeManager::RemoveMergeItem(int mergeId, std::string_view userInfo, MergeBoardEnum boardId) {
    return ReplaceItems(boardId, [&](const MergeItemPtr& item) {
        return item->id == mergeId && item->userInfo == userInfo ? 0 : int(item->id);
    });
}

bool MergeManager::RemoveBoardItems(MergeBoardEnum boardId, const std::vector<int>& items) {
    return ReplaceItems(boardId, [&](const MergeItemPtr& item) {
        return std::ranges::count(items, int(item->id)) ? 0 : int(item->id);
    });
}

void MergeManager::RePlaceAllItemByLine(int line, MergeBoardEnum boardId) {
    ReplaceItems(boardId, [&](const MergeItemPtr& item) {
        const TableMergeItem* row = RowOf(item);
        return row && row->in_line == line ? int(row->recovery_item) : int(item->id);
    });
}

void MergeManager::ReplaceEaster(MergeBoardEnum boardId) {
    for (int line : {22101, 22111, 22112}) RePlaceAllItemByLine(line, boardId);
}
void MergeManager::ReplaceSeal(MergeBoardEnum boardId) {
    for (int line : {21101, 21111}) RePlaceAllItemByLine(line, boardId);
}
void MergeManager::ReplaceDolphin(MergeBoardEnum boardId) {
    for (int line : {23101, 23111}) RePlaceAllItemByLine(line, boardId);
}

bool MergeManager::HaveItemByLine(int line, MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    auto holds = [&](const auto& list) {
        return std::ranges::any_of(list, [&](const MergeItemPtr& item) {
            const TableMergeItem* row = RowOf(item);
            return row && row->in_line == line;
        });
    };
    return board && (holds(board->items) || holds(board->rewards) || holds(board->bags));
}

// Each ring is walked clockwise from the cell above the middle.
int MergeManager::FindEmptyGrid(int index, MergeBoardEnum boardId, bool ignoreSelf) const {
    MergeItemPtr self = GetBoardItem(index, boardId);
    if (!self) return -1;
    if (!ignoreSelf && IsFree(self)) return index;
    int width = GetBoardWidth(boardId), height = GetBoardHeight(boardId), column = index % width, row = index / width;
    for (int ring = 1; ring <= std::max({column, width - column, row, height - row}); ++ring) {
        int x = 0, y = ring;
        for (int step = 0; step < 8 * ring; ++step) {
            int atColumn = column + x, atRow = row + y;
            if (atColumn >= 0 && atColumn < width && atRow >= 0 && atRow < height)
                if (int cell = atColumn + atRow * width; IsFree(GetBoardItem(cell, boardId))) return cell;
            if (y == ring && x < ring)
                ++x;
            else if (x == ring && y > -ring)
                --y;
            else if (y == -ring && x > -ring)
                --x;
            else
                ++y;
        }
    }
    return IsFree(self) ? index : -1;
}

// The lowest free cell of the last column that has one.
int MergeManager::GetSudokuEmptIndex(int index, MergeBoardEnum boardId) const {
    if (!GetBoardItem(index, boardId)) return -1;
    int width = GetBoardWidth(boardId), height = GetBoardHeight(boardId), column = index % width, row = index / width;
    for (int x = std::min(column + 1, width - 1); x >= std::max(column - 1, 0); --x)
        for (int y = std::max(row - 1, 0); y <= std::min(row + 1, height - 1); ++y)
            if (IsFree(GetBoardItem(x + y * width, boardId))) return x + y * width;
    return -1;
}

bool MergeManager::MergeBoardIsFullAndCantMerge(MergeBoardEnum boardId) const {
    if (!MergeBoardIsFull(boardId)) return false;
    StorageMergeBoard* board = GetStorageBoard(boardId);
    // One item of each kind that the player can hold stands for all; of boxes, the least used.
    std::unordered_map<int, MergeItemPtr> inHand;
    for (const MergeItemPtr& item : board->items)
        if (item->id > 0 && IsOpen(item))
            if (MergeItemPtr& held = inHand[item->id]; !held || item->productCount < held->productCount) held = item;
    return std::ranges::none_of(board->items, [&](const MergeItemPtr& target) {
        auto held = inHand.find(target->id);
        return held != inHand.end() && IsCanMerge(held->second, target);
    });
}

int MergeManager::LeftEmptyGridCount(MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? static_cast<int>(std::ranges::count_if(board->items, IsFree)) : -1;
}
int MergeManager::LeftBagEmptyGridCount(MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? board->bagCapacity - static_cast<int>(board->bags.Count() + board->vipBags.Count()) : -1;
}
int MergeManager::BagGridCount(MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? board->bagCapacity : -1;
}
int MergeManager::LeftBuildBagEmptyGridCount(MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? board->buildingBagCapacity - static_cast<int>(board->buildingBags.Count() + board->vipBags.Count())
                 : -1;
}
int MergeManager::BuildBagGridCount(MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? board->buildingBagCapacity : -1;
}

}
