// Every item that comes into a cell comes through here.
#include "common/events/EventEnum.h"
#include "config/order/OrderConfigManager.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/TaskProgress.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeBoardView.h"
#include "game/merge/model/MergeConfigManager.h"
#include "services/analytics/MergeFtueBiManager.h"

namespace Game {

namespace {

bool IsMerge(RefreshItemSource source) {
    return source == RefreshItemSource::mergeOk || source == RefreshItemSource::mergeOk_omnipoten;
}

// The item came into being or into use just now.
bool IsAppearance(RefreshItemSource source) {
    switch (source) {
        case RefreshItemSource::product:
        case RefreshItemSource::timeProduct:
        case RefreshItemSource::rewards:
        case RefreshItemSource::mergeOk:
        case RefreshItemSource::mergeOk_omnipoten:
        case RefreshItemSource::mergeBubble:
        case RefreshItemSource::webUnlock: return true;
        default: return false;
    }
}

// Of a mine that lay in the cell.
void ForgetLayers(StorageMergeItem& item) {
    if (!item.replaceItems.IsEmpty()) item.replaceItems.Clear();
    item.mineIndex = 0;
}

}

void MergeManager::NoteAppearance(int index, int id, RefreshItemSource source, MergeBoardEnum boardId) {
    if (!IsAppearance(source)) return;
    GetBoardItem(index, boardId)->openTime = Now();
    SetOrginalStoreCount(id, index, boardId);
}

void MergeManager::SetBoardItem(int index, int id, RefreshItemSource source, MergeBoardEnum boardId, int oldIndex,
                                bool isDispatchEvent, int oldId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!item) return;
    taskProgress.Post(TaskType::MergerItem, id, 1);

    item->id = id;
    if (id == -1 && !Is(item, MergeItemStatus::hidden)) item->state = MergeItemStatus::open;
    mergeItemCountsDirty = true;
    if (IsMerge(source)) ResetStorageMergeBoardStatus(item);
    const TableMergeItem* row = RowOf(id);
    if (!IsType(row, MergeItemType::Mine)) ForgetLayers(*item);
    if (MergeConfigManager::IsTimeProductItem(row) && item->timProductTime == 0 && row->time_original_count < 1)
        item->timProductTime = Now();
    NoteAppearance(index, id, source, boardId);
    if (isDispatchEvent) MergeEvent::MERGE_BOARD_REFRESH.Raise({boardId, index, oldIndex, source, id, oldId});
    AddShowedItemId(id);
    RecordGetItem(item, boardId, index);
    if (!IsMerge(source) || boardId != MergeBoardEnum::Main) return;
    BoardHooks::Instance().merged.Raise(index, id, MergeBoardView::PositionOf(boardId, index));
    MergeEvent::MergeItem.Post(boardId, index, id);
}

void MergeManager::SetBoardItem(int index, int id, MergeItemStatus state, RefreshItemSource source,
                                MergeBoardEnum boardId) {
    if (MergeItemPtr item = GetBoardItem(index, boardId)) {
        item->state = state;
        item->bubbleDiscount = 0;  // a new bubble gets its own afterwards
    }
    SetBoardItem(index, id, source, boardId);
}

void MergeManager::SetBoardItem(int index, const MergeItemPtr& item, RefreshItemSource source, MergeBoardEnum boardId,
                                bool isDispatchEvent, int oldId) {
    MergeItemPtr old = GetBoardItem(index, boardId);
    if (!old || !item) return;
    GetStorageBoard(boardId)->items.Set(static_cast<size_t>(index), item);
    Recycle(std::move(old));
    mergeItemCountsDirty = true;
    NoteAppearance(index, item->id, source, boardId);
    if (isDispatchEvent) MergeEvent::MERGE_BOARD_REFRESH.Raise({boardId, index, -1, source, item->id, oldId});
    AddShowedItemId(item->id);
    RecordGetItem(item, boardId, index);
}

void MergeManager::SetNewBoardItem(int index, int id, MergeItemStatus state, RefreshItemSource source,
                                   MergeBoardEnum boardId, int oldIndex, bool isDispatchEvent, int oldId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!item) return;
    ActiveCostType kind = MergeConfigManager::GetActiveCostType(id);
    if (kind == ActiveCostType::time_inactive) item->activeTime = 0;
    if (kind == ActiveCostType::time_active) item->activeTime = Now();
    item->state = kind == ActiveCostType::none || kind == ActiveCostType::time_active ? state : MergeItemStatus::time;
    item->id = id;
    ResetStorageMergeBoardStatus(item);
    SetBoardItem(index, id, source, boardId, oldIndex, isDispatchEvent, oldId);
    CellChange change{boardId, index, oldIndex, source, id, oldId};
    EventBoard::Of(boardId).OnNewItem(change);
    MergeEvent::MERGE_BOARD_NEW_ITEM.Raise(change);
    MergeFtueBiManager::SendFtueBi(MergeFtueBiManager::SendType::Product, std::to_string(id));
}

void MergeManager::SetProductCount(int index, int count, MergeBoardEnum boardId) {
    if (MergeItemPtr item = GetBoardItem(index, boardId)) item->productCount = count;
}

void MergeManager::ResetStorageMergeBoardStatus(const MergeItemPtr& item) {
    if (!item) return;
    const TableMergeItem* row = RowOf(item);
    item->productCount = row && row->original_count > 0 ? row->output_amount - row->original_count : 0;
    for (auto* count :
         {&item->timeProductCount, &item->storeMax, &item->productWheel, &item->timeStoreMax, &item->bubbleDiscount})
        *count = 0;
    for (auto* moment : {&item->productTime, &item->timProductTime, &item->openTime, &item->inCdTime}) *moment = 0;
    item->isPause = false;
    if (!item->productItems.IsEmpty()) item->productItems.Clear();
    if (!item->dropIntervalDic.IsEmpty()) item->dropIntervalDic.Clear();
    if (!item->eatBuildingDic.IsEmpty()) item->eatBuildingDic.Clear();
}

void MergeManager::SwapBoardItem(int a, int b, MergeBoardEnum boardId) {
    MergeItemPtr first = GetBoardItem(a, boardId), second = GetBoardItem(b, boardId);
    if (!first || !second) return;
    auto& cells = GetStorageBoard(boardId)->items;
    cells.Set(static_cast<size_t>(a), second);
    cells.Set(static_cast<size_t>(b), first);
}

StorageMergeUnlockItem& MergeManager::unlockItems() const {
    return *SavedGame().mergeUnlockItem;
}

void MergeManager::AddShowedItemId(int id) {
    auto& unlock = unlockItems();
    auto note = [](StorageList<int>& list, int value) {
        if (!list.Contains(value)) list.Add(value);
    };
    if (id < 0) return;
    note(unlock.unlockIds, id);
    if (id >= 100001 && id <= 100004) note(unlock.unlockIds, id + 100);  // the first producers stand for a second kind
    if (const TableMergeItem* row = RowOf(id)) note(unlock.unlockLines, row->in_line);
}

void MergeManager::RecordGetItem(const MergeItemPtr& item, MergeBoardEnum boardId, int index) {
    if (!item || item->id < 0 || !Is(item, MergeItemStatus::open) || IsUnLockMergeItem(item->id)) return;
    int id = item->id;
    AddUnlockMergeItem(id);
    if (id == 100004) AddUnlockMergeItem(100104);

    const Config::OrderCommon* rules = Config::OrderConfigManager::Instance().GetOrderCommonConfig();
    if (rules && ExperenceModel::Instance().GetLevel() < rules->WightLocgicLimit)
        if (Value order = BoardOrders::Get().CreateOrderForNewItem(id); !order.IsNone())
            EventEnum::TRY_CREATE_ORDER_REFRESH.Post(Value::List{order});
    BoardHooks::Instance().itemFound.Raise(boardId, index, item);
}

}
