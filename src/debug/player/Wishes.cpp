#include "debug/player/Wishes.h"

#include <algorithm>

#include "framework/Registry.h"
#include "game/merge/model/BoardTools.h"
#include "game/orders/model/BaseOrderManager.h"
#include "sdk/storage/records/Order.h"

namespace Game {

namespace {

int PiecesIn(const TableMergeItem& row) {
    return 1 << (row.level - 1);
}

}

Wishes::Wishes() {
    for (const auto& [id, count] : BaseOrderManager::Instance().GetOrderNeedCounts(BaseOrderManager::Among::Shown)) {
        const TableMergeItem& row = *RowOf(id);
        asked[id] = count;
        Line& line = lines[row.in_line];
        line.topLevel = std::max<int>(line.topLevel, row.level);
        line.missingPieces += count * PiecesIn(row);
    }
    auto isUrgent = [](const OrderPtr& order) {
        return std::ranges::any_of(Registry<UrgentOrder>::All(),
                                   [&](const UrgentOrder& event) { return event.isUrgent(*order); });
    };
    for (const OrderPtr& order : BaseOrderManager::CurrentOrders())
        for (int id : order->needItemIds)
            if (auto line = lines.find(RowOf(id)->in_line); line != lines.end() && isUrgent(order))
                line->second.isUrgent = true;
    for (const MergeItemPtr& item : MergeManager::GetStorageBoard(MergeBoardEnum::Main)->items)
        if (const TableMergeItem* row = RowOf(item); row && MergeManager::IsOpen(item) && LeadsToOne(row->id))
            lines[row->in_line].missingPieces -= PiecesIn(*row);
}

bool Wishes::CanSpare(int itemId, int count) const {
    auto wish = asked.find(itemId);
    if (wish == asked.end()) return true;
    BaseOrderManager::Stock stock = BaseOrderManager::CountStock(itemId);
    return stock.onBoard + stock.inBags - count >= wish->second;
}

bool Wishes::LeadsToOne(int itemId) const {
    const TableMergeItem* row = RowOf(itemId);
    auto line = row ? lines.find(row->in_line) : lines.end();
    return line != lines.end() && row->level <= line->second.topLevel;
}

bool Wishes::IsShortOf(int itemId) const {
    return LeadsToOne(itemId) && lines.at(RowOf(itemId)->in_line).missingPieces > 0;
}

bool Wishes::IsUrgent(int itemId) const {
    return IsShortOf(itemId) && lines.at(RowOf(itemId)->in_line).isUrgent;
}

}
