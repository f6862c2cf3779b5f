#include "game/merge/rules/Hints.h"

#include <algorithm>
#include <map>

#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"

namespace Game::BoardRules {

Spares::Spares()
    : needs(BoardOrders::Get().NeededItems()),
      have(MergeManager::Instance().GetMergeItemCounts(MergeBoardEnum::Main)) {}

std::vector<std::pair<int, int>> CalculateAutoTip(MergeBoardEnum board, bool filterTask, int targetId) {
    MergeManager& model = MergeManager::Instance();
    struct Cell {
        int index, id, kind;  // 0 under a web, 1 plain, 2 a producer
    };
    std::vector<Cell> cells;
    for (int i = 0; i < model.GetBoardCount(board); ++i) {
        MergeItemPtr item = model.GetBoardItem(i, board);
        const TableMergeItem* row = RowOf(item);
        // A box that has given something cannot be merged, and one that was started would have to wait anew.
        bool isWeb = Is(item, MergeItemStatus::locked),
             isBegun = IsType(row, MergeItemType::box) &&
                       (item->productCount > 0 || (Is(item, MergeItemStatus::open) &&
                                                   MergeManager::GetActiveCostType(row) != ActiveCostType::none));
        if (row && (isWeb || MergeManager::IsOpen(item)) && !MergeConfigManager::IsMaxLevel(row->id) && !isBegun)
            cells.push_back({i, row->id, isWeb ? 0 : MergeConfigManager::IsProductItem(row) ? 2 : 1});
    }

    const Spares spares;
    std::vector<std::pair<int, int>> pairs;
    std::vector<bool> isPaired(cells.size());
    auto pairUp = [&](int kind, auto choose) {
        for (size_t a = 0; a < cells.size(); ++a)
            for (size_t b = 0; b < cells.size() && cells[a].kind == kind && !isPaired[a] && choose(cells[a].id); ++b) {
                if (a == b || isPaired[b] || cells[a].id != cells[b].id || (kind == 0 && cells[b].kind == 0)) continue;
                isPaired[a] = isPaired[b] = true;
                pairs.emplace_back(cells[a].index, cells[b].index);
            }
    };
    for (int kind : {0, 1, 2}) pairUp(kind, [&](int id) { return id == targetId; });
    for (int kind : {0, 1, 2}) pairUp(kind, [&](int id) { return !filterTask || spares.Has(id, 2); });
    return pairs;
}

}
