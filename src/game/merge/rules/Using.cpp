#include "game/merge/rules/Using.h"

#include <algorithm>
#include <string>

#include "config/global/GlobalConfigManager.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeBoardView.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/rules/Collecting.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game::BoardRules {

namespace {

void UseTimeBooster(MergeBoardEnum board, int cell, const TableMergeItem& row) {
    int seconds = row.booster_factor * 60;
    Model().SpeedUpAllItem(seconds, board);
    UseUp(board, cell);
    MergeEvent::MERGE_BORAD_REFRESH_ENERGY_TORREND.Raise();  // every board redraws all its cells
    GameBIManager::Instance().SendMergeEvent({.MergeEventType = Protocol::MERGE_ITEM_CHANGE_USE_TIMESKIPBOOSTER,
                                              .itemAId = row.id,
                                              .ItemALevel = row.level,
                                              .extras = {{"time", std::to_string(seconds)}}});
}

// A token is spent by a tap even if its event has ended.
bool IsToken(MergeItemType type) {
    using enum MergeItemType;
    return type == ButterFly || type == Knife || type == GreenMine || type == BlueMine || type == RedMine;
}

}

ItemUsed UseItem(MergeBoardEnum board, int cell) {
    MergeItemPtr item = Model().GetBoardItem(cell, board);
    const TableMergeItem* row = RowOf(item);
    if (!row || !MergeManager::IsOpen(item)) return {};
    ItemUsed used{.row = row, .isGone = true};
    int64_t durationMs = row->value * int64_t{1000};
    switch (auto type = static_cast<MergeItemType>(int(row->type))) {
        case MergeItemType::diamonds: used.gain = Harvest(board, cell, UserData::Diamond); break;
        case MergeItemType::energy: used.gain = Harvest(board, cell, UserData::Energy); break;
        case MergeItemType::decoCoin: used.gain = Harvest(board, cell, UserData::Coin); break;
        case MergeItemType::exp: used.gain = Harvest(board, cell, UserData::Exp); break;
        case MergeItemType::timeBooster: UseTimeBooster(board, cell, *row); break;
        case MergeItemType::EnergyUnlimited:
            UseUp(board, cell);
            EnergyModel::Instance().AddEnergyUnlimitedTime(durationMs, {});
            break;
        case MergeItemType::NoCd:
            UseUp(board, cell);
            Model().AddUnlimitedProductTime(durationMs, board);
            break;
        default:
            used.isGone = OfferToEvents(*row, board, cell, MergeBoardView::PositionOf(board, cell)) || IsToken(type);
            if (used.isGone && Model().GetBoardItem(cell, board) == item) UseUp(board, cell);
    }
    return used;
}

void UseUp(MergeBoardEnum board, int cell) {
    const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, board));
    if (!row) return;
    Model().RemoveBoardItem(cell, board);
    EventBoard::Of(board).OnUseItem(cell, row->id);
    MergeEvent::MERGE_BOARD_USE_ITEM.Raise(board, cell, row->id);
}

bool OfferToEvents(const TableMergeItem& row, MergeBoardEnum board, int cell, Vec3 position) {
    return std::ranges::any_of(Registry<ItemUse>::All(), [&](const ItemUse& event) {
        return IsType(&row, event.type) && event.use(row, board, cell, position);
    });
}

bool BurstBubble(MergeBoardEnum board, int cell, Burst cause) {
    constexpr int coinPile = 10203;
    if (!Model().IsBubble(cell, board)) return false;
    int product = Config::GlobalConfigManager::GetNumValue("bubble_break_product");
    if (product < 1) product = coinPile;
    Model().SetBoardItem(cell, product, MergeItemStatus::open, RefreshItemSource::notDeal, board);
    if (const TableMergeItem* row = RowOf(product))
        GameBIManager::Instance().SendMergeEvent({.MergeEventType = cause == Burst::Expired
                                                                        ? Protocol::MERGE_ITEM_CHANGE_BUBBLE_BREAK
                                                                        : Protocol::MERGE_EVENT_MERGE,
                                                  .itemAId = product,
                                                  .ItemALevel = row->level,
                                                  .isChange = true});
    return true;
}

}
