// The boards themselves: their creation, their care, and what can be asked of a cell.
#include "game/merge/model/MergeManager.h"

#include <algorithm>

#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardKind.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeBoardView.h"
#include "game/merge/model/MergeConfigManager.h"
#include "platform/time/Timers.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

using Config::GameConfigManager;

namespace {

constexpr int rowsInSight = 8;  // of a board that scrolls

std::vector<BoardCell> Layout(MergeBoardEnum boardId) {
    std::vector<BoardCell> cells;
    if (boardId != MergeBoardEnum::Main) {
        auto isUnknown = [boardId](int id) {
            if (id < 1 || RowOf(id)) return false;
            Log::Warning("The merge board {0} hides no unknown item {1}", static_cast<int>(boardId), id);
            return true;
        };
        cells = EventBoard::Of(boardId).Layout();
        for (BoardCell& cell : cells) std::erase_if(cell.replaceItems, isUnknown);
        return cells;
    }
    for (const Config::TableBoardGrid& row : GameConfigManager::BoardGridList)
        cells.push_back({.itemId = row.itemId, .state = MergeItemStatus(int(row.state))});
    return cells;
}

MergeItemPtr MakeCell(const BoardCell& cell) {
    auto item = std::make_shared<StorageMergeItem>();
    item->id = cell.itemId;
    item->state = cell.state;
    item->unlockState = cell.unlockState;
    item->replaceItems.AddRange(cell.replaceItems);
    return item;
}

StorageDictionary<int, StorageMergeBoard>& Boards() {
    return SavedGame().mergeBoards;
}

}

void MergeManager::InitImmediately() {
    if (App::IsQuitting()) return;
    Refresh(MergeBoardEnum::Main);
    // Unlimited production runs down off the board too, where nobody else would notice a clock that is set back.
    auto correctItsEnd = [this] { UnlimitedProductLeftTime(MergeBoardEnum::Main); };
    Every(this, "UnlimitedProduct", 1, 1, correctItsEnd, ClockKind::Real);
}

void MergeManager::Refresh(MergeBoardEnum boardId) {
    mergeBoardId1 = boardId;
    InitBoard(boardId);
    ReMapOldIds(boardId);
    BringKnownBack(boardId);
    PutUnknownAside(boardId);
    RemoveDeletedIds();
    InitRecordGetItems(boardId);
    mergeItemCountsDirty = true;
}

void MergeManager::InitBoard(MergeBoardEnum boardId) {
    StorageMergeBoard* known = GetStorageBoard(boardId);
    const BoardKind* kind = BoardKind::Find(boardId);
    if ((known && !known->items.IsEmpty()) || !kind) return;

    auto layout = Layout(boardId);
    if (layout.empty() && (boardId == MergeBoardEnum::Main || kind->scrolls))
        // Such a board would be saved without a single usable cell.
        return Log::Error("The merge board {0} has no layout yet and is not made", static_cast<int>(boardId));

    Log::Info("{0}", kind->note);
    auto board = std::make_shared<StorageMergeBoard>();
    board->width = kind->width;
    board->height = kind->height;
    if (boardId == MergeBoardEnum::Main)
        board->bagCapacity =
            std::ranges::count_if(GameConfigManager::BagList, [](auto& slot) { return slot.CointCost < 1; });
    // A board that goes on from an earlier scroll has only the rows in sight, too.
    int count = kind->width * kind->height, endOfSight = count - EventBoard::Of(boardId).RowsScrolled() * kind->width,
        firstInSight = kind->scrolls ? endOfSight - rowsInSight * kind->width : 0;
    BoardCell none{.state = kind->scrolls                     ? MergeItemStatus::hidden
                            : boardId == MergeBoardEnum::Main ? MergeItemStatus::locked
                                                              : MergeItemStatus::open};
    for (int i = 0; i < count; ++i)
        board->items.Add(MakeCell(i >= firstInSight && i < std::min(endOfSight, static_cast<int>(layout.size()))
                                      ? layout[static_cast<size_t>(i)]
                                      : none));
    Boards().Set(static_cast<int>(boardId), board);
    for (int i = 0; i < count; ++i) SetOrginalStoreCount(board->items[static_cast<size_t>(i)]->id, i, boardId);
    if (MergeBoardView* view = MergeBoardView::Of(boardId)) view->RefreshInitGrids();
}

void MergeManager::AdaptBoard() {
    if (GetStorageBoard(MergeBoardEnum::Main)) Boards().Remove(static_cast<int>(MergeBoardEnum::Main));
    Refresh(MergeBoardEnum::Main);
}

void MergeManager::ClearMerBoard(MergeBoardEnum boardId) {
    if (StorageMergeBoard* board = GetStorageBoard(boardId)) StorageBase::Clear(*board);
    mergeItemCountsDirty = true;
}

// Row 0 is the lowest: the rows in sight begin at the top of the board and move down.
std::vector<CellItem> MergeManager::Scroll(MergeBoardEnum boardId, int rows) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    if (!board || board->items.IsEmpty()) return {};
    EventBoard& event = EventBoard::Of(boardId);
    auto layout = Layout(boardId);
    int width = board->width, lowest = board->height - rowsInSight - event.RowsScrolled();  // row in sight
    rows = std::min(rows, lowest);
    if (rows < 1) return {};

    std::vector<CellItem> gone;
    int changed = (lowest - rows) * width, end = (lowest + rowsInSight) * width;
    for (int cell = end - rows * width; cell < end; ++cell) {
        MergeItemPtr item = GetBoardItem(cell, boardId);
        if (item->id > 0) gone.push_back({cell, item->id});
        board->items.Set(static_cast<size_t>(cell), MakeCell({.state = MergeItemStatus::hidden}));
    }
    for (int cell = changed; cell < std::min(lowest * width, static_cast<int>(layout.size())); ++cell)
        board->items.Set(static_cast<size_t>(cell), MakeCell(layout[static_cast<size_t>(cell)]));
    event.OnScrolled(rows);
    for (const CellItem& item : gone) event.QueueItem(item.itemId, item.cell);
    mergeItemCountsDirty = true;
    PutUnknownAside(boardId);

    for (int cell = changed; cell < end; ++cell)
        if (cell < lowest * width || cell >= end - rows * width)
            MergeEvent::MERGE_BOARD_REFRESH.Raise(
                {boardId, cell, -1, RefreshItemSource::none, GetBoardItem(cell, boardId)->id});
    return gone;
}

// A player from before finds were noted has found what lies there.
void MergeManager::InitRecordGetItems(MergeBoardEnum boardId) {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    if (!board || !unlockItems().gainItemIds.IsEmpty()) return;
    for (auto* list : {&board->items, &board->bags, &board->rewards})
        for (const MergeItemPtr& item : list->Copy()) RecordGetItem(item, boardId);
}

StorageMergeBoard* MergeManager::GetStorageBoard(MergeBoardEnum boardId) {
    return Boards().Get(static_cast<int>(boardId)).get();
}

int MergeManager::GetBoardWidth(MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? board->width : 0;
}

int MergeManager::GetBoardHeight(MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? board->height : 0;
}

MergeItemPtr MergeManager::GetBoardItem(int index, MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board && index >= 0 && index < static_cast<int>(board->items.Count())
               ? board->items[static_cast<size_t>(index)]
               : nullptr;
}

bool MergeManager::IsBoardItemExist(int index, MergeBoardEnum boardId) const {
    MergeItemPtr item = GetBoardItem(index, boardId);
    return item && item->id > 0;
}

MergeItemStatus MergeManager::GetMergeItemStatus(const MergeItemPtr& item) {
    return item ? MergeItemStatus(int(item->state)) : MergeItemStatus::locked;
}

bool MergeManager::IsOpen(const MergeItemPtr& item) {
    return Is(item, MergeItemStatus::open) || Is(item, MergeItemStatus::time);
}
bool MergeManager::IsActiveItem(const MergeItemPtr& item) {
    return Is(item, MergeItemStatus::time);
}
bool MergeManager::IsBubble(const MergeItemPtr& item) {
    return Is(item, MergeItemStatus::bubble);
}
bool MergeManager::IsBox(const MergeItemPtr& item) {
    return Is(item, MergeItemStatus::box) || Is(item, MergeItemStatus::hidden);
}
bool MergeManager::IsBox(int index, MergeBoardEnum boardId) const {
    return Is(GetBoardItem(index, boardId), MergeItemStatus::box);
}
bool MergeManager::IsBox(const TableMergeItem* row) {
    return IsType(row, MergeItemType::box) || IsType(row, MergeItemType::dailyBox) ||
           IsType(row, MergeItemType::flashsaleBox);
}
bool MergeManager::IsSurpriseBox(const TableMergeItem* row) {
    return IsType(row, MergeItemType::ActivitySurpriseBox) || IsType(row, MergeItemType::LocalSurpriseBox);
}
bool MergeManager::IsLockWeb(int index, MergeBoardEnum boardId) const {
    MergeItemPtr item = GetBoardItem(index, boardId);
    return item && Is(item, MergeItemStatus::locked);
}

int MergeManager::GetBoardItemCountByType(MergeItemStatus status, MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board ? static_cast<int>(std::ranges::count_if(board->items, [&](auto& item) { return Is(item, status); }))
                 : 0;
}

MergeItemPtr MergeManager::GetEmptyItem() {
    if (mergeItemPool.empty()) return std::make_shared<StorageMergeItem>();
    MergeItemPtr item = std::move(mergeItemPool.back());
    mergeItemPool.pop_back();
    StorageBase::Clear(*item);
    return item;
}

void MergeManager::Recycle(MergeItemPtr item) {
    if (item.use_count() == 1 && mergeItemPool.size() < 10) mergeItemPool.push_back(std::move(item));
}

bool MergeManager::IsCanMerge(const MergeItemPtr& held, const MergeItemPtr& target) {
    const TableMergeItem* row = RowOf(held);
    if (!row || !target || held == target || held->id != target->id || IsType(row, MergeItemType::Mine)) return false;
    if (!IsOpen(held) || !(IsOpen(target) || Is(target, MergeItemStatus::locked))) return false;
    if (IsType(row, MergeItemType::box) && (held->productCount > 0 || target->productCount > 0)) return false;  // begun
    return RowOf(row->next_level) || (row->next_level == -1 && MergeConfigManager::IsCanMergeItem(row->id));
}

ActiveCostType MergeManager::GetActiveCostType(const TableMergeItem* row) {
    return MergeConfigManager::GetActiveCostType(row);
}

int MergeManager::GetLeftActiveTime(int index, MergeBoardEnum boardId, float* progress) const {
    MergeItemPtr item = GetBoardItem(index, boardId);
    return GetLeftActiveTime(item, RowOf(item), progress);
}

int MergeManager::GetLeftActiveTime(const MergeItemPtr& item, const TableMergeItem* row, float* progress) {
    ActiveCostType kind = GetActiveCostType(row);
    if (!item || (kind != ActiveCostType::time_active && kind != ActiveCostType::time_inactive)) return 0;
    BeginByNow(item->activeTime);
    int left = LeftOf(row->active_cost[1] * 60, SecondsSince(item->activeTime), progress);
    if (left < 1) item->activeTime = 0;  // what is ready stays so, also when a clock that was ahead is put right
    return left;
}

void MergeManager::ResetActiveCD(int index, MergeBoardEnum boardId) {
    if (MergeItemPtr item = GetBoardItem(index, boardId)) item->activeTime = 0;
}

bool MergeManager::IsHaveOpenBox(MergeBoardEnum boardId) const {
    StorageMergeBoard* board = GetStorageBoard(boardId);
    return board && std::ranges::any_of(board->items, [](const MergeItemPtr& item) {
               return GetActiveCostType(RowOf(item)) == ActiveCostType::time_inactive &&
                      GetLeftActiveTime(item, RowOf(item)) > 0;
           });
}

}

template class Framework::Manager<Game::MergeManager>;
