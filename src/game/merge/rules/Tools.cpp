#include "game/merge/rules/Tools.h"

#include <algorithm>

#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/rules/Using.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game::BoardRules {

namespace {

using Rules = MergeConfigManager;

MergeItemPtr At(MergeBoardEnum board, int cell) {
    return Model().GetBoardItem(cell, board);
}

// A tool that lies under a web or in a bubble is not the player's yet, and counts as no tool.
int ToolAt(MergeBoardEnum board, int cell) {
    MergeItemPtr item = At(board, cell);
    return MergeManager::IsOpen(item) ? int(item->id) : -1;
}

// Tools change plain items that lie open.
bool IsPlain(const MergeItemPtr& item) {
    const TableMergeItem* row = RowOf(item);
    return row && MergeManager::IsOpen(item) && !Rules::IsTimeStoreItem(row) && !Rules::IsCanProductItem(row);
}

bool IsProducer(const TableMergeItem* row) {
    return Rules::IsCanProductItem(row) || Rules::IsTimeProductItem(row);
}

Drop Ask(MergeBoardEnum board, int cell, Drop question) {
    return Model().FindEmptyGrid(cell, board) < 0 ? Drop::NoRoom : question;
}

void TakeUse(MergeBoardEnum board, int cell) {
    MergeItemPtr tool = At(board, cell);
    if (tool->boosterFactor < 2)
        UseUp(board, cell);
    else
        --tool->boosterFactor;
}

}

bool IsRaisable(const MergeItemPtr& item) {
    return IsPlain(item) && Rules::IsCanOmnipoten(RowOf(item));
}
bool IsSplittable(const MergeItemPtr& item) {
    return IsPlain(item) && Rules::IsCanSplit(item->id) && Rules::GetLastLevelItemConfig(item->id);
}

Drop DropOmnipotent(MergeBoardEnum board, int held, int cell) {
    MergeItemPtr target = At(board, cell);
    if (!Rules::IsOmnipoten(ToolAt(board, held))) return Drop::Pass;
    if (!RowOf(target)) return Drop::Move;
    return IsRaisable(target) && RowOf(RowOf(target)->next_level) ? Drop::AskRaise : Drop::Home;
}

Drop DropMagicWand(MergeBoardEnum board, int held, int cell) {
    MergeItemPtr target = At(board, cell);
    if (!Rules::IsMagicWand(ToolAt(board, held))) return Drop::Pass;
    if (!RowOf(target)) return Drop::Move;
    return IsRaisable(target) ? Ask(board, cell, Drop::AskCopy) : Drop::Home;
}

Drop DropSplit(MergeBoardEnum board, int held, int cell) {
    MergeItemPtr target = At(board, cell);
    if (!Rules::IsSplit(ToolAt(board, held))) return Drop::Pass;
    if (!RowOf(target)) return Drop::Move;
    return IsSplittable(target) ? Ask(board, cell, Drop::AskSplit) : Drop::Home;
}

bool HasTimerToSpeedUp(MergeBoardEnum board, int cell) {
    if (Model().GetLeftProductTime(cell, board) > 0 || Model().GetLeftActiveTime(cell, board) > 0) return true;
    return Model().GetTimeProductCd(cell, board) > 0 && At(board, cell)->productItems.IsEmpty();
}

Drop DropSpeedUp(MergeBoardEnum board, int held, int cell) {
    if (!IsType(RowOf(ToolAt(board, held)), MergeItemType::SpeedUp)) return Drop::Pass;
    return IsProducer(RowOf(At(board, cell))) && HasTimerToSpeedUp(board, cell) ? Drop::AskSpeedUp : Drop::Move;
}

Drop DropOnClosed(MergeBoardEnum board, int held, int cell) {
    MergeItemPtr below = At(board, cell);
    if (!RowOf(below) || MergeManager::IsOpen(below) || MergeManager::IsBubble(below)) return Drop::Pass;
    if (!IsType(RowOf(ToolAt(board, held)), MergeItemType::broom) || !Is(below, MergeItemStatus::locked))
        return Drop::Home;
    UseUp(board, held);
    Model().SetBoardItem(cell, below->id, MergeItemStatus::open, RefreshItemSource::webUnlock, board);
    TryOpenBoxes(board, cell);
    return Drop::Done;
}

bool IsRestingDoll(const TableMergeItem* row) {
    return row && row->subType == 1 && !DollEvent::Get().IsOpen();
}

bool CanFeedFood(MergeBoardEnum board, int feedId, int foodId) {
    for (int cell = Model().GetBoardCount(board) - 1; cell >= 0; --cell)
        if (MergeItemPtr item = At(board, cell); item && item->id == feedId)
            return !MergeManager::IsBuildEat(item, foodId);
    return false;
}

Drop DropFood(MergeBoardEnum board, int held, int cell) {
    MergeItemPtr building = At(board, cell), food = At(board, held);
    const TableMergeItem* row = RowOf(building);
    if (!IsType(row, MergeItemType::eatBuild)) return Drop::Pass;
    if (!MergeManager::IsActiveItem(building) || !MergeManager::IsOpen(food)) {
        if (IsRestingDoll(row)) return Drop::Home;
        Drop speedUp = DropSpeedUp(board, held, cell);
        return speedUp == Drop::Pass ? Drop::Move : speedUp;
    }
    if (!std::ranges::count(row->produce_cost, int(food->id)) || MergeManager::IsBuildEat(building, food->id))
        return Drop::Home;

    MergeManager::BuildEat(building, food->id);
    UseUp(board, held);
    if (MergeManager::IsEatAllFood(building)) {
        building->state = MergeItemStatus::open;
        building->inCdTime = building->productTime = Now();
        building->storeMax = row->isIgnoreCd ? row->output_amount : 0;
    }
    Model().SetBoardItem(cell, building, RefreshItemSource::none, board);
    return Drop::Done;
}

bool SplitItem(MergeBoardEnum board, int cell) {
    MergeItemPtr item = At(board, cell);
    const TableMergeItem* lower = item ? Rules::GetLastLevelItemConfig(item->id) : nullptr;
    int free = Model().FindEmptyGrid(cell, board);
    if (!lower || free < 0) return false;
    const TableMergeItem* row = RowOf(item);
    UseUp(board, cell);
    for (int place : {cell, free})
        Model().SetNewBoardItem(place, lower->id, MergeItemStatus::open, RefreshItemSource::product, board, cell);
    GameBIManager::Instance().SendMergeEvent({.MergeEventType = Protocol::MERGE_EVENT_SPLIT,
                                              .itemAId = row->in_line,
                                              .ItemALevel = row->level,
                                              .itemBId = lower->in_line,
                                              .itemBLevel = lower->level,
                                              .itemCId = lower->in_line,
                                              .itemCLevel = lower->level});
    return true;
}

bool Use(Drop asked, MergeBoardEnum board, int tool, int cell, Merged* merged) {
    if (!Model().IsBoardItemExist(tool, board) || !Model().IsBoardItemExist(cell, board)) return false;
    MergeItemPtr target = At(board, cell);
    const TableMergeItem* row = RowOf(target);
    switch (asked) {
        case Drop::AskRaise: {
            if (DropOmnipotent(board, tool, cell) != asked) return false;
            Merged result = Merge(board, cell, row->next_level, row->id, 0, RefreshItemSource::mergeOk_omnipoten, 0);
            if (merged) *merged = std::move(result);
            break;
        }
        case Drop::AskCopy:
            if (DropMagicWand(board, tool, cell) != asked) return false;
            ProductOneItem(board, cell, Model().FindEmptyGrid(cell, board), row->id, RefreshItemSource::product,
                           MergeItemStatus::open);
            break;
        case Drop::AskSplit:
            if (DropSplit(board, tool, cell) != asked || !SplitItem(board, cell)) return false;
            break;
        case Drop::AskSpeedUp:
            if (DropSpeedUp(board, tool, cell) != asked) return false;
            MergeManager::SpeedUpOneItem(target, RowOf(At(board, tool))->booster_factor * 60);
            UseUp(board, tool);  // whatever its uses say
            return true;
        default: return false;
    }
    TakeUse(board, tool);
    return true;
}

MineHit HitMine(MergeBoardEnum board, int cell) {
    MergeItemPtr mine = At(board, cell);
    const TableMergeItem* row = RowOf(mine);
    EventBoard& event = EventBoard::Of(board);
    bool isLayered = IsType(row, MergeItemType::Mine);
    if (!Rules::IsMine(row)) return {};
    if (Model().FindEmptyGrid(cell, board) < 0) return {Tap::BoardFull};
    if (!event.CanMine()) return {};
    if (!event.SpendHoe()) return {Tap::NoEnergy};

    std::vector<int> outputs = isLayered ? std::vector<int>(row->output) : std::vector<int>();
    for (int i = 0; !isLayered && i < row->output_amount; ++i) outputs.push_back(Rules::GetOneOutput(row));
    MineHit hit{Tap::Produced};
    for (int id : outputs)
        if (RowOf(id) && !ProductOrQueue(board, cell, id)) hit.queued.push_back(id);

    auto layer = static_cast<size_t>(isLayered ? int((++mine->mineIndex)) : 0);
    if (isLayered && layer <= mine->replaceItems.Count()) {
        Model().SetNewBoardItem(cell, mine->replaceItems[layer - 1], MergeItemStatus::open, RefreshItemSource::none,
                                board, cell);
    } else {
        if (isLayered) Model().RemoveBoardItem(cell, board);
        TryOpenBoxes(board, cell);
    }
    event.OnHit();
    return hit;
}

}
