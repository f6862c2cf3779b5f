#include "game/merge/rules/Collecting.h"

#include "game/economy/UserData.h"
#include "game/merge/model/BoardKind.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/Shorthands.h"
#include "protocol/EventNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game::BoardRules {

ResData Harvest(MergeBoardEnum board, int cell, int resource) {
    const TableMergeItem* row = RowOf(Model().GetBoardItem(cell, board));
    if (!row) return {resource, 0};
    Model().RemoveBoardItem(cell, board);
    const BoardKind* kind = BoardKind::Find(board);
    UserData::Reason reason(Protocol::ITEM_CHANGE_REASON_HARVEST_MERGE_ITEM);
    reason.data1 = kind ? kind->name : "Stimulate";
    UserData::Instance().AddRes(resource, row->value, reason, {.isEvent = false});
    return {resource, row->value};
}

bool OpenChoiceBox(int cell, const MergeItemPtr& box, int chosenId) {
    const TableMergeItem *from = RowOf(box), *item = RowOf(chosenId);
    if (!from || !item || Model().GetBoardItem(cell, Board) != box) return false;
    GameBIManager::Instance().SendMergeEvent({.MergeEventType = Protocol::MERGE_EVENT_MERGE,
                                              .itemAId = item->id,
                                              .ItemALevel = item->level,
                                              .itemBId = from->id,
                                              .itemBLevel = from->level,
                                              .isChange = true});
    Model().RemoveBoardItem(cell, Board);
    UserData::Instance().AddRes(item->id, 1, {}, {.isEvent = false});
    return true;
}

}
