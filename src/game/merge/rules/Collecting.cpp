#include "game/merge/rules/Collecting.h"

#include "game/economy/UserData.h"
#include "game/merge/model/BoardKind.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/rules/Using.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game::BoardRules {

ResData Harvest(MergeBoardEnum board, int cell, int resource) {
    const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, board));
    if (!row) return {resource, 0};
    UseUp(board, cell);
    const BoardKind* kind = BoardKind::Find(board);
    UserData::Reason reason(Protocol::ITEM_CHANGE_REASON_HARVEST_MERGE_ITEM);
    reason.data1 = kind ? kind->name : "Stimulate";
    UserData::Instance().AddRes(resource, row->value, reason);
    return {resource, row->value};
}

bool OpenChoiceBox(MergeBoardEnum board, int cell, const MergeItemPtr& box, int chosenId) {
    const TableMergeItem *from = RowOf(box), *item = RowOf(chosenId);
    if (!IsType(from, MergeItemType::choiceChest) || !item || Model().GetBoardItem(cell, board) != box) return false;
    GameBIManager::Instance().SendMergeEvent({.MergeEventType = Protocol::MERGE_EVENT_MERGE,
                                              .itemAId = item->id,
                                              .ItemALevel = item->level,
                                              .itemBId = from->id,
                                              .itemBLevel = from->level,
                                              .isChange = true});
    UseUp(board, cell);
    UserData::Instance().AddRes(item->id, 1, {});
    return true;
}

TakenReward TakeReward(MergeItemPtr item, int near, Vec3 position) {
    const TableMergeItem* row = RowOf(item);
    bool isTaken = MergeManager::IsSurpriseBox(row) && OfferToEvents(*row, Board, -1, position);
    int id = item->id, cell = isTaken ? -1 : Model().FindEmptyGrid(near, Board);
    if (!isTaken && cell < 0) return {};
    // The event may have queued rewards of its own in front of the box.
    int place = 0;
    while (place < Model().GetRewardCount(Board) && Model().GetRewardItem(place, Board) != item) ++place;
    Model().RemoveRewardItem(place, item, Board, /*isSendEvent=*/false);
    if (isTaken) return {id, cell};
    if (item->openTime > 0) {  // a sale that was taken back: it still knows what it has given
        Model().SetBoardItem(cell, item, RefreshItemSource::notDeal, Board, /*isDispatchEvent=*/false);
        return {id, cell};
    }
    Model().SetNewBoardItem(cell, id, MergeItemStatus::open, RefreshItemSource::rewards, Board, -1,
                            /*isDispatchEvent=*/false);
    // Whoever gave it finds it by this.
    if (MergeItemPtr placed = Model().GetBoardItem(cell, Board)) placed->userInfo = item->userInfo.Get();
    return {id, cell};
}

}
