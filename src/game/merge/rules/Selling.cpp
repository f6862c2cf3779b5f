#include "game/merge/rules/Selling.h"

#include <algorithm>
#include <climits>
#include <string>
#include <utility>

#include "game/economy/FunctionUnlock.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeEvent.h"
#include "game/merge/model/Shorthands.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game::BoardRules {

namespace {

void ReportSale(Protocol::MergeEventType type, const TableMergeItem& row, const char* data1 = "") {
    GameBIManager::Instance().SendMergeEvent({.MergeEventType = type,
                                              .itemAId = row.id,
                                              .ItemALevel = row.level,
                                              .isChange = true,
                                              .data1 = data1,
                                              .extras = {{"coin", std::to_string(row.sold_gold)}}});
}

}

bool CanSell(const MergeItemPtr& item) {
    return RowOf(item) && MergeManager::IsOpen(item) && MergeManager::IsCanSold(item->id) &&
           FunctionUnlock::IsOpen(FuncUnlockType::ItemSell);
}

int FindSpare(MergeBoardEnum board) {
    const auto needed = BoardOrders::Get().NeededItems();
    auto leadsToOrder = [&needed](const TableMergeItem& row) {
        return std::ranges::any_of(needed, [&row](const auto& need) {
            const TableMergeItem* wanted = RowOf(need.key);
            return wanted && wanted->in_line == row.in_line && wanted->level >= row.level;
        });
    };
    int spare = -1;
    std::pair lowest(INT_MAX, INT_MAX);  // level and price
    for (int cell = 0; cell < Model().GetBoardCount(board); ++cell) {
        const MergeItemPtr item = Model().GetBoardItem(cell, board);
        const TableMergeItem* row = RowOf(item);
        if (!IsType(row, MergeItemType::item) || !CanSell(item) || row->sold_confirm || row->sold_gold < 1 ||
            leadsToOrder(*row))
            continue;
        const std::pair<int, int> rank(row->level, row->sold_gold);
        if (rank >= lowest) continue;
        spare = cell;
        lowest = rank;
    }
    return spare;
}

Sale Sell(MergeBoardEnum board, int cell) {
    if (!CanSell(Model().GetBoardItem(cell, board))) return {};
    MergeEvent::MERGE_BORAD_SELL_ITEM.Raise(board, cell);
    Sale sale;
    Model().RemoveBoardItem(cell, sale.item, board);
    const TableMergeItem& row = *RowOf(sale.item);
    sale.coins = std::max<int>(row.sold_gold, 0);
    if (sale.coins > 0)
        UserData::Instance().AddRes(UserData::Coin, sale.coins, {Protocol::ITEM_CHANGE_REASON_SALE_MERGE_ITEM},
                                    {.isIgnore = true});
    ReportSale(Protocol::MERGE_ITEM_CHANGE_SALE_ITEM, row, "0");
    return sale;
}

SaleUndo UndoSale(MergeBoardEnum board, int cell, const MergeItemPtr& item) {
    const TableMergeItem& row = *RowOf(item);
    if (row.sold_gold > 0) {
        auto& data = UserData::Instance();
        if (!data.CanAfford(UserData::Coin, row.sold_gold)) return SaleUndo::LacksCoins;
        data.ConsumeRes(UserData::Coin, row.sold_gold, {Protocol::ITEM_CHANGE_REASON_UDOSALE_MERGE_ITEM},
                        {.isIgnore = true});
    }
    if (Model().IsBoardItemExist(cell, board)) {
        if (item->openTime == 0u) item->openTime = Now();  // tells it from a new one
        Model().AddRewardItem(item, board);
        return SaleUndo::InRewardQueue;
    }
    Model().SetBoardItem(cell, item, RefreshItemSource::notDeal, board);
    ReportSale(Protocol::MERGE_ITEM_CHANGE_UDOSALE_ITEM, row);
    return SaleUndo::InCell;
}

}
