// Producers that work by themselves. Each completed cycle grants some outputs, up to a limit; the next begins when one
// of them is placed. Nothing ticks here either.
#include <algorithm>

#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"

namespace Game {

namespace {

using Rules = MergeConfigManager;

void AddToStock(const MergeItemPtr& item, const TableMergeItem* row, int64_t outputs) {
    int64_t stock = std::min<int64_t>(std::max<int>(item->timeStoreMax, 0) + outputs, row->time_max_output_amount);
    if (row->onelife > 0)
        if (int rest = row->onelife * row->time_output_amount - item->timeProductCount; rest > 0)
            stock = std::min<int64_t>(stock, rest);
    item->timeStoreMax = stock;
}

}

int MergeManager::GetTimeProductCdTime(const TableMergeItem* row) {
    return row && row->timeOutput_cost.size() >= 2 ? row->timeOutput_cost[1] : 0;
}

bool MergeManager::IsTimeProductInCD(int index, MergeBoardEnum boardId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    const TableMergeItem* row = RowOf(item);
    if (!row) {
        if (item && item->id != -1) Log::Error("配置表中没找到id:{0}", int(item->id));
        return false;
    }
    int64_t elapsed = SecondsSince(item->timProductTime);
    int cycle = GetTimeProductCdTime(row);
    bool running = elapsed < cycle;
    bool firstStock = item->timeProductCount < 1 && row->time_original_count > 0;
    if (firstStock || item->timProductTime == 0) {
        if (item->timeStoreMax < 1)
            item->timeStoreMax = firstStock ? row->time_original_count : row->time_output_amount;
        return running;
    }
    if (running || cycle < 1) return running;

    AddToStock(item, row, elapsed / cycle * row->time_output_amount);
    return false;
}

int MergeManager::GetTimeProductCount(int index, MergeBoardEnum boardId) const {
    MergeItemPtr item = GetBoardItem(index, boardId);
    return item ? item->timeStoreMax : 0;
}

int MergeManager::GetTimeProductCd(int index, MergeBoardEnum boardId, float* progress) {
    return GetTimeProductCd(index, RowOf(GetBoardItem(index, boardId)), boardId, progress);
}

int MergeManager::GetTimeProductCd(int index, const TableMergeItem* row, MergeBoardEnum boardId, float* progress) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!item || item->id == -1 || !Rules::IsTimeProductItem(row)) return 0;
    BeginByNow(item->timProductTime);
    return LeftOf(GetTimeProductCdTime(row), SecondsSince(item->timProductTime), progress);
}

int MergeManager::GetTimeProductCdByLine(int line, MergeBoardEnum boardId) {
    for (int i = 0; i < GetBoardCount(boardId); ++i)
        if (const TableMergeItem* row = RowOf(GetBoardItem(i, boardId));
            Rules::IsTimeProductItem(row) && row->in_line == line)
            return GetTimeProductCd(i, row, boardId);
    return 0;
}

std::vector<int> MergeManager::GetTimeProductItems(int index, MergeBoardEnum boardId) const {
    MergeItemPtr item = GetBoardItem(index, boardId);
    return item ? item->productItems.Copy() : std::vector<int>();
}

int MergeManager::GetTimeProductTimes(int index, MergeBoardEnum boardId) const {
    constexpr int places = 3;
    return places - static_cast<int>(GetTimeProductItems(index, boardId).size());
}

bool MergeManager::IsTimeProductMaxCount(int index, const TableMergeItem* row, MergeBoardEnum boardId) const {
    MergeItemPtr item = GetBoardItem(index, boardId);
    return item && row && static_cast<int>(item->productItems.Count()) >= row->time_max_output_amount;
}

void MergeManager::RecordTimeProductItem(int index, int id, const TableMergeItem* row, MergeBoardEnum boardId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!item || IsTimeProductMaxCount(index, row, boardId)) return;
    item->productItems.Add(id);
    RecordProductInfo(index, boardId, RefreshItemSource::timeProduct);
}

void MergeManager::SetTimeProductStoreCount(const MergeItemPtr& item, bool isUseRv) {
    const TableMergeItem* row = RowOf(item);
    if (!Rules::IsTimeStoreItem(row) || !Is(item, MergeItemStatus::open)) return;
    AddToStock(item, row, isUseRv && row->rv_speed_count > 0 ? row->rv_speed_count : row->time_output_amount);
}

void MergeManager::ResetTimeProductCD(int index, MergeBoardEnum boardId) {
    MergeItemPtr item = GetBoardItem(index, boardId);
    if (!item) return;
    item->timProductTime = 0;
    item->playRvNum = 0;
}

}
