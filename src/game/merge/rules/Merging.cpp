#include "game/merge/rules/Merging.h"

#include <algorithm>

#include "game/economy/FunctionUnlock.h"
#include "game/economy/TaskProgress.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/rules/Producing.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game::BoardRules {

namespace {

int CarriedStore(const MergeItemPtr& a, const MergeItemPtr& b) {
    const TableMergeItem* row = RowOf(a);
    if (!MergeConfigManager::IsStoreItem(row) || IsType(row, MergeItemType::eatBuild)) return 0;
    if (row->output_rules_task != 0 && !BoardOrders::Get().IsFinished(row->output_rules_task)) return 0;
    return std::max(a->storeMax + b->storeMax, 0);
}

// A copy of the new item, in the nearest free cell.
int DropBubble(MergeBoardEnum board, int cell, int id, int oldId) {
    constexpr int mostAtOnce = 3;
    Model().AddMergeCount(oldId, board);
    if (!FunctionUnlock::IsOpen(FuncUnlockType::BubbleOpen) || !RowOf(id) || !Model().IsCanOccurBubble(oldId) ||
        !Model().TodayIsCanProductBubble(id) ||
        Model().GetBoardItemCountByType(MergeItemStatus::bubble, board) >= mostAtOnce)
        return -1;
    int free = Model().FindEmptyGrid(cell, board);
    if (!ProductOneItem(board, cell, free, id, RefreshItemSource::mergeBubble, MergeItemStatus::bubble)) return -1;
    int type = MergeManager::RandomBubbleType(id);
    Model().SetBoardItemBubbleType(type, free, board);
    Model().ClearMergeCount(oldId, board);
    Model().RecordBubbleInfo(id);
    int level = MergeConfigManager::GetItemLevel(id);
    GameBIManager::Instance().SendMergeEvent({.MergeEventType = Protocol::MERGE_ITEM_CHANGE_BUBBLE_CREATE,
                                              .itemAId = id,
                                              .ItemALevel = level,
                                              .itemBId = id,
                                              .itemBLevel = level,
                                              .isChange = true,
                                              .extras = {{"type", type == 1 ? "rv" : "gem"}}});
    if (type == 1) BoardHooks::Instance().videoBubbleMade.Raise(board, free);
    return free;
}

int DropExtra(MergeBoardEnum board, int cell, int id) {
    const TableMergeItem* row = RowOf(id);
    if (!row || row->merge_output < 1) return -1;
    int free = Model().FindEmptyGrid(cell, board);
    return ProductOneItem(board, cell, free, row->merge_output, RefreshItemSource::exp, MergeItemStatus::open) ? free
                                                                                                               : -1;
}

void ReportMerge(MergeBoardEnum board, int cell, const Merged& merged, const TableMergeItem* eventItem) {
    constexpr int experience = 10001;
    const TableMergeItem* bonus = merged.bubble >= 0 ? RowOf(merged.id)
                                  : merged.drop >= 0 ? RowOf(experience)
                                                     : eventItem;
    GameBIManager::Instance().SendMergeEvent(
        {.MergeEventType = Protocol::MERGE_EVENT_MERGE,
         .itemAId = merged.oldId,
         .ItemALevel = MergeConfigManager::GetItemLevel(merged.oldId),
         .itemBId = merged.id,
         .itemBLevel = MergeConfigManager::GetItemLevel(merged.id),
         .isLock = std::ranges::count(merged.openedBoxes, cell + Model().GetBoardWidth(board)) > 0,
         .data1 = std::to_string(static_cast<int>(board)),
         .extras = {{"bonus", bonus ? "True" : "False"},
                    {"merge_line", std::to_string(bonus ? int(bonus->in_line) : 0)},
                    {"level", std::to_string(bonus ? int(bonus->level) : 0)}}});
}

void OpenBox(MergeBoardEnum board, int cell, std::vector<int>& opened) {
    MergeItemPtr item = Model().GetBoardItem(cell, board);
    if (!item || item->id == -1 || !Model().IsBox(cell, board)) return;
    item->state = item->unlockState;
    opened.push_back(cell);
    Model().SetBoardItem(cell, item, RefreshItemSource::unlock, board);
    if (!Is(item, MergeItemStatus::open)) return;
    for (int next : TryOpenBoxes(board, cell)) opened.push_back(next);
}

}

Drop DropOnSame(MergeBoardEnum board, int held, int cell, Merged& merged) {
    MergeItemPtr a = Model().GetBoardItem(cell, board), b = Model().GetBoardItem(held, board);
    if (!a || !b || a->id != b->id) return Drop::Pass;
    const TableMergeItem* row = RowOf(a);
    if (IsType(row, MergeItemType::Mine)) return Drop::Done;
    if (!MergeManager::IsCanMerge(b, a)) {
        bool movable = MergeManager::IsOpen(b) && (MergeManager::IsOpen(a) || MergeManager::IsBubble(a));
        return movable ? Drop::Move : Drop::Home;
    }
    bool isTool = !RowOf(row->next_level);  // two become one with the uses of both
    std::vector<int> waiting;
    for (int each : {cell, held}) {
        // With what it has gained until now. A hive whose waiting list is full gains nothing.
        Model().RefreshMaxStoreCount(row->id, each, row, board);
        if (!Model().IsTimeProductMaxCount(each, row, board)) Model().IsTimeProductInCD(each, board);
        std::ranges::copy(Model().GetTimeProductItems(each, board), std::back_inserter(waiting));
        for (int due = Model().GetTimeProductCount(each, board); due > 0; --due)
            waiting.push_back(MergeConfigManager::GetOneTimeOutput(row));
    }
    int extra = isTool ? a->boosterFactor + b->boosterFactor : CarriedStore(a, b);
    Model().RemoveBoardItem(held, board);
    merged = Merge(board, cell, isTool ? row->id : row->next_level, row->id, 0, RefreshItemSource::mergeOk, extra);
    if (MergeItemPtr item = Model().GetBoardItem(cell, board); MergeConfigManager::IsTimeProductItem(RowOf(item)))
        for (int id : waiting) item->productItems.Add(id);
    return Drop::Merged;
}

Merged Merge(MergeBoardEnum board, int cell, int id, int oldId, int productCount, RefreshItemSource source,
             int extraProduct) {
    taskProgress.Post(TaskType::MergerNum, 1, 1);
    Model().SetNewBoardItem(cell, id, MergeItemStatus::open, source, board, -1, true, oldId);
    Model().SetProductCount(cell, productCount, board);
    Model().SetOrginalStoreCount(id, cell, board, extraProduct);

    Merged merged{.id = id,
                  .oldId = oldId,
                  .openedBoxes = TryOpenBoxes(board, cell),
                  .bubble = DropBubble(board, cell, id, oldId)};
    const TableMergeItem* eventItem = nullptr;
    if (merged.bubble < 0) {
        merged.drop = DropExtra(board, cell, id);
        if (RowOf(id) && RowOf(oldId))
            eventItem = EventBoard::Of(board).MergeToProductActivity(cell, *RowOf(id), *RowOf(oldId));
    }
    ReportMerge(board, cell, merged, eventItem);
    return merged;
}

std::vector<int> TryOpenBoxes(MergeBoardEnum board, int cell) {
    std::vector<int> opened;
    int width = Model().GetBoardWidth(board), column = width ? cell % width : 0;
    if (column > 0) OpenBox(board, cell - 1, opened);
    if (column < width - 1) OpenBox(board, cell + 1, opened);
    OpenBox(board, cell - width, opened);
    OpenBox(board, cell + width, opened);
    return opened;
}

}
