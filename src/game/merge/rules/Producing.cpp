#include "game/merge/rules/Producing.h"

#include <algorithm>
#include <bit>

#include "game/economy/EnergyModel.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeBoardView.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/rules/Using.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/analytics/MergeFtueBiManager.h"

namespace Game::BoardRules {

namespace {

using Rules = MergeConfigManager;

int Count(const std::vector<int>& list) {
    return static_cast<int>(list.size());
}

bool CanPlace(MergeBoardEnum board, int cell, int id) {
    if (!RowOf(id)) Log::Error("策划配置表产出物Id出错:{0}", id);
    return RowOf(id) && Model().GetBoardItem(cell, board) && !Model().IsBoardItemExist(cell, board);
}

// What this tap gives. Plans come first, then what has stayed away too long, then the dice.
int ChooseOutput(MergeBoardEnum board, int cell, const TableMergeItem* row, const MergeItemPtr& item) {
    if (std::vector<int> queue = row->subType == 1 ? DollEvent::Get().PresetQueue() : std::vector<int>();
        !queue.empty())
        return queue[static_cast<size_t>(std::clamp<int>(item->productCount, 0, Count(queue) - 1))];
    if (int count = item->productCount; count >= 0 && count < Count(row->level_box_produce))
        if (int id = row->level_box_produce[static_cast<size_t>(count)]) return id;

    bool limited = !row->outputLimit.empty() && row->outputLimit.size() == row->output.size();
    if (int planned = Model().GetMergeLineProductItemId(cell, board)) {
        auto place = static_cast<size_t>(std::ranges::find(row->output, planned) - row->output.begin());
        if (!limited || place == row->output.size() || ExperenceModel::Instance().GetLevel() >= row->outputLimit[place])
            return planned;
    }
    if (int due = Model().GetDropIntervalOutputId(cell, board)) return due;
    if (limited) return Rules::GetOneOutputByLimit(row);
    if (!row->outputLimitByTimes.empty() || !row->dynamicPowerItem.empty())
        return Rules::GetOneOutputByLimitDynamicPower(row, cell, board);
    return Rules::GetOneOutput(row);
}

int RaiseBy(int id, int levels) {
    for (const TableMergeItem* row = RowOf(id); levels > 0 && row && RowOf(row->next_level); --levels) {
        id = row->next_level;
        row = RowOf(id);
    }
    return id;
}

// A producer that has given its last leaves something behind.
void EndLife(MergeBoardEnum board, int cell, const TableMergeItem* row, MergeItemStatus state) {
    UseUp(board, cell);
    if (RowOf(row->out_death))
        Model().SetNewBoardItem(cell, row->out_death, state, RefreshItemSource::product, board, cell);
}

// Books the output and places it. A producer whose last round is over ends in the same step.
bool PlaceOutput(MergeBoardEnum board, int cell, int to, int id, RefreshItemSource source, MergeItemStatus state,
                 bool hadWaited = false) {
    if (!CanPlace(board, to, id)) return false;
    MergeItemPtr item = Model().GetBoardItem(cell, board);
    const TableMergeItem* row = RowOf(item);
    Model().RefreshInCdTime(item->id, cell, board);
    if (!hadWaited) Model().RecordProductInfo(cell, board, source);
    if (source == RefreshItemSource::timeProduct && item->timeStoreMax < 1 && item->productItems.IsEmpty())
        ++item->productWheel;
    if (Rules::IsDeathProductItem(row, item, /*checkOut=*/false)) EndLife(board, cell, row, state);
    return ProductOneItem(board, cell, to, id, source, state);
}

// These rest after their last charge until they are fed or woken again.
void FallAsleep(MergeBoardEnum board, int cell, const TableMergeItem* row, const MergeItemPtr& item) {
    if (!IsType(row, MergeItemType::hamaster) && !IsType(row, MergeItemType::eatBuild)) return;
    item->productCount = 0;
    if (IsType(row, MergeItemType::hamaster))
        Model().SetOrginalStoreCount(item);
    else
        item->eatBuildingDic.Clear();
    item->state = MergeItemStatus::time;
    Model().SetBoardItem(cell, item, RefreshItemSource::none, board);
}

bool SpendEnergy(MergeBoardEnum board, int cost, int producerId, int output) {
    EnergyModel& energy = EnergyModel::Instance();
    ItemChangeReasonArgs reason = Protocol::ITEM_CHANGE_REASON_USE_BUILDING;
    reason.data1 = std::to_string(producerId);
    reason.data2 = Model().IsInUnlimitedProduct(board) ? "True" : "False";
    if (energy.IsEnergyUnlimited()) {
        ItemChangeReasonArgs unlimited = reason;
        unlimited.reason = Protocol::ITEM_CHANGE_REASON_DEBUG;
        GameBIManager::Instance().SendItemChangeEvent(UserData::Infinity_Energy, cost, energy.EnergyNumber(),
                                                      unlimited);
    }
    reason.data3 = std::to_string(output);
    return energy.CostEnergy(cost, reason);
}

Tap TakeCharge(MergeBoardEnum board, int cell, const TableMergeItem* row, const MergeItemPtr& item) {
    int multiplier = std::max(EnergyTorrentModel::Instance().GetMultiply(), 1),
        doublings = std::bit_width(static_cast<unsigned>(multiplier)) - 1;
    bool multiplies = multiplier > 1 && Rules::IsEnergyTorrentProduct(row),
         raises = Rules::IsCanUpProduceLevel(row->id);
    int cost = Rules::IsEnergyProductItem(row) ? row->output_cost[1] : 0;
    bool paysMore = multiplies && board == MergeBoardEnum::Main;
    if (paysMore) cost *= multiplier;
    const EnergyModel& energy = EnergyModel::Instance();
    if (cost > 0 && !energy.IsEnergyUnlimited() && energy.EnergyNumber() < std::max(cost, multiplies ? multiplier : 1))
        return Tap::NoEnergy;

    auto state = row->output_lock == 1 ? MergeItemStatus::locked : MergeItemStatus::open;
    int left = Model().GetLeftProductCount(cell, board), free = Model().FindEmptyGrid(cell, board);
    if (left >= 1 && free < 0) return Tap::BoardFull;

    int drawn = ChooseOutput(board, cell, row, item), output = multiplies || raises ? RaiseBy(drawn, doublings) : drawn;
    if (output < 1) return Tap::None;
    if (left < 1) {
        Model().RecordDropInterval(cell, drawn, board);
        if (!Rules::IsDeathProductItem(row, item, /*checkOut=*/true)) return Tap::Recharging;
        EndLife(board, cell, row, state);
        return Tap::UsedUp;
    }
    if (!CanPlace(board, free, output)) return Tap::None;
    if (cost > 0 && !SpendEnergy(board, cost, row->id, output)) return Tap::NoEnergy;

    Model().RecordDropInterval(cell, drawn, board);
    bool last = left == 1 || (raises && multiplier > 1 && multiplier >= left);
    if (last) {
        ++item->productWheel;
        item->playRvNum = 0;
    }
    PlaceOutput(board, cell, free, output, RefreshItemSource::product, state);
    if (last && Model().GetBoardItem(cell, board) == item) FallAsleep(board, cell, row, item);
    if (Rules::IsEnergyProductItem(row)) {
        if (board == MergeBoardEnum::Main)
            AdLocalConfigHandle::Instance().RefreshJudgingData(AdLocalDataType::CostEnergy, cost);
        BoardHooks::Instance().energyTapped.Raise(
            {board, cell, row->id, output, cost, paysMore ? doublings : 0, MergeBoardView::PositionOf(board, cell)});
    }
    MergeFtueBiManager::SendFtueBi(MergeFtueBiManager::SendType::TouchProduct, std::to_string(row->id));
    return Tap::Produced;
}

// What had found no room beside the producer goes to the nearest free cell.
Tap TakeTimedOutput(MergeBoardEnum board, int cell) {
    if (ReleaseTimedOutputs(board, cell) > 0) return Tap::Produced;
    MergeItemPtr item = Model().GetBoardItem(cell, board);
    if (item->productItems.IsEmpty()) return Tap::Recharging;
    int free = Model().FindEmptyGrid(cell, board), id = item->productItems[0];
    if (free < 0) return Tap::BoardFull;
    if (!RowOf(id)) return Tap::Recharging;  // it waits for its row
    item->productItems.RemoveAt(0);
    PlaceOutput(board, cell, free, id, RefreshItemSource::timeProduct, MergeItemStatus::open, /*hadWaited=*/true);
    return Tap::Produced;
}

}

Tap OperateItem(MergeBoardEnum board, int cell) {
    MergeItemPtr item = Model().GetBoardItem(cell, board);
    const TableMergeItem* row = RowOf(item);
    if (!row || !MergeManager::IsOpen(item)) return Tap::None;
    bool opening = Model().GetLeftActiveTime(cell, board) > 0;
    if (!opening && !MergeManager::IsActiveItem(item) && Rules::IsCanProductItem(row))
        return TakeCharge(board, cell, row, item);
    if (Rules::IsTimeProductItem(row)) return TakeTimedOutput(board, cell);
    return opening ? Tap::Opening : Tap::None;
}

int ReleaseTimedOutputs(MergeBoardEnum board, int cell) {
    MergeItemPtr item = Model().GetBoardItem(cell, board);
    const TableMergeItem* row = RowOf(item);
    if (!MergeManager::IsOpen(item) || !Rules::IsTimeProductItem(row)) return 0;
    int released = 0;
    auto release = [&](int id, bool hadWaited) {
        int free = Model().GetSudokuEmptIndex(cell, board);
        if (free < 0 ||
            !PlaceOutput(board, cell, free, id, RefreshItemSource::timeProduct, MergeItemStatus::open, hadWaited))
            return false;
        ++released;
        return true;
    };
    auto lives = [&] { return Model().GetBoardItem(cell, board) == item; };

    while (lives() && !item->productItems.IsEmpty()) {
        int id = item->productItems[0];
        if (Model().GetSudokuEmptIndex(cell, board) < 0 || !RowOf(id)) break;
        item->productItems.RemoveAt(0);
        release(id, /*hadWaited=*/true);
    }
    if (!lives() || Model().IsTimeProductMaxCount(cell, row, board) || Model().IsTimeProductInCD(cell, board))
        return released;
    item->playRvNum = 0;
    for (int due = item->timeStoreMax; due > 0 && lives(); --due)
        if (int id = Rules::GetOneTimeOutput(row); !release(id, /*hadWaited=*/false))
            Model().RecordTimeProductItem(cell, id, row, board);
    return released;
}

bool ProductOneItem(MergeBoardEnum board, int from, int to, int id, RefreshItemSource source, MergeItemStatus state) {
    if (!CanPlace(board, to, id)) return false;
    Model().SetNewBoardItem(to, id, state, source, board, from);
    return true;
}

bool ProductOrQueue(MergeBoardEnum board, int from, int id) {
    int free = Model().FindEmptyGrid(from, board);
    if (free >= 0) return ProductOneItem(board, from, free, id, RefreshItemSource::product, MergeItemStatus::open);
    EventBoard::Of(board).QueueItem(id, from);
    return false;
}

}
