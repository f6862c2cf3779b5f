#include "game/merge/rules/SpeedUp.h"

#include <algorithm>
#include <cmath>

#include "config/global/GlobalConfigManager.h"
#include "game/economy/RewardedVideos.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/model/Shorthands.h"
#include "game/merge/rules/Merging.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game::BoardRules {

namespace {

constexpr int inGems = 1;  // the only kind of price that there is

// The step that makes a present of the first one. It stays unfinished until the player has taken that or said no.
GuideTriggerPosition PresentOf(const CellOffer& offer) {
    if (offer.kind == CellOffer::OpenBubble) return GuideTriggerPosition::BubbleProductSpeedUp;
    return offer.wait == SpeedUpType::active ? GuideTriggerPosition::BoxSpeedUp
                                             : GuideTriggerPosition::CdProductSpeedUp;
}

// A whole wait: how long, and for how many gems.
struct Cycle {
    int seconds = 0, gems = 0;
    // What one video takes off.
    int VideoStep() const {
        if (gems < 1) return 0;
        return static_cast<int>(std::ceil(static_cast<float>(RewardedVideos::Get().GetRvSpeedUpFactor()) /
                                          static_cast<float>(gems) * static_cast<float>(seconds)));
    }
};
Cycle CycleOf(SpeedUpType wait, const TableMergeItem* row, const MergeItemPtr& item) {
    std::vector<int> cost = row->cdspeed_cost;
    int seconds = 0;
    if (wait == SpeedUpType::active)
        seconds = row->active_cost.size() >= 2 ? row->active_cost[1] * 60 : 0;
    else if (wait == SpeedUpType::product)
        seconds = MergeManager::GetProductCdTime(row, item), cost = MergeManager::GetCdSpeedCost(row, item);
    else
        seconds = MergeManager::GetTimeProductCdTime(row), cost = row->time_cdspeed_cost;
    return seconds > 0 && cost.size() >= 2 && cost[0] == inGems ? Cycle{seconds, cost[1]} : Cycle();
}

void FindWait(MergeBoardEnum board, int cell, const MergeItemPtr& item, CellOffer& offer) {
    using enum SpeedUpType;
    if ((offer.seconds = Model().GetLeftActiveTime(cell, board)) > 0)
        offer.wait = active;
    else if ((offer.seconds = Model().GetLeftProductTime(cell, board)) > 0)
        offer.wait = product;
    else if (item->productItems.IsEmpty() && (offer.seconds = Model().GetTimeProductCd(cell, board)) > 0)
        offer.wait = timeProduct;
    else
        return;

    const TableMergeItem* row = RowOf(item);
    Cycle cycle = CycleOf(offer.wait, row, item);
    if (cycle.gems < 1) return;
    offer.kind = CellOffer::SpeedUp;
    offer.fullGems = cycle.gems;
    offer.gems = static_cast<int>(std::ceil(static_cast<float>(offer.seconds) / static_cast<float>(cycle.seconds) *
                                            static_cast<float>(cycle.gems)));
    offer.forVideo = row->rv_speedup && offer.wait != active &&
                     offer.seconds <= Config::GlobalConfigManager::GetNumValue("clean_cd_unlock") * 60;
    if (int step = cycle.VideoStep(); step > 0) {
        offer.videosWatched = item->playRvNum;
        offer.videosNeeded = item->playRvNum + (offer.seconds + step - 1) / step;
    }
}

void FinishWait(MergeBoardEnum board, int cell, const MergeItemPtr& item, SpeedUpType wait, bool byVideo) {
    item->playRvNum = 0;
    if (wait == SpeedUpType::active) return Model().ResetActiveCD(cell, board);
    if (wait == SpeedUpType::timeProduct) {
        MergeManager::SetTimeProductStoreCount(item, byVideo);
        return Model().ResetTimeProductCD(cell, board);
    }
    Model().SetOrginalStoreCount(item);
    Model().ResetProductCD(cell, board);
    MergeManager::ResumeBuildCD(item);
}

void ShortenWait(MergeBoardEnum board, int cell, const MergeItemPtr& item, const CellOffer& offer) {
    int step = CycleOf(offer.wait, RowOf(item), item).VideoStep();
    ++item->playRvNum;
    if (step >= offer.seconds) return FinishWait(board, cell, item, offer.wait, /*byVideo=*/true);
    auto earlier = [step](auto& moment) { moment = moment > static_cast<uint64_t>(step) ? moment - step : 0; };
    if (offer.wait == SpeedUpType::timeProduct) return earlier(item->timProductTime);
    earlier(item->inCdTime);
    earlier(item->productTime);
}

void ReportPress(const TableMergeItem* row, const CellOffer& offer, bool byVideo) {
    auto send = [byVideo](Protocol::GameEventType gem, Protocol::GameEventType video) {
        GameBIManager::Instance().SendGameEvent(byVideo ? video : gem);
    };
    if (offer.kind == CellOffer::OpenBubble)
        send(Protocol::GAME_EVENT_BUBBLE_CLICK_GEM, Protocol::GAME_EVENT_BUBBLE_CLICK_RV);
    if (offer.kind != CellOffer::SpeedUp) return;
    if (IsType(row, MergeItemType::box))
        send(Protocol::GAME_EVENT_CHEST_CLICK_GEM, Protocol::GAME_EVENT_CHEST_CLICK_RV);
    send(Protocol::GAME_EVENT_BUILDINGS_CD_CLICK_GEM, Protocol::GAME_EVENT_BUILDINGS_CD_CLICK_RV);
}

}

CellOffer FindOffer(MergeBoardEnum board, int cell) {
    MergeItemPtr item = Model().GetBoardItem(cell, board);
    const TableMergeItem* row = RowOf(item);
    CellOffer offer;
    if (!row) return offer;
    switch (MergeManager::GetMergeItemStatus(item)) {
        case MergeItemStatus::locked:
            offer.gems = offer.fullGems = row->unlcok_cost_net;
            if (offer.gems > 0) offer.kind = CellOffer::Unlock;
            return offer;
        case MergeItemStatus::bubble:
            offer.fullGems = row->unlcok_cost_bubble;
            offer.gems = offer.fullGems;
            if (item->bubbleDiscount > 0 && offer.fullGems > 0)
                offer.gems = std::max(offer.fullGems * item->bubbleDiscount / 100, 1);
            offer.seconds = Model().GetBubbleLeftCdTime(cell, board);
            offer.forVideo = item->bubbleType == 1;
            if (offer.gems > 0 || offer.forVideo) offer.kind = CellOffer::OpenBubble;
            break;
        case MergeItemStatus::time:
            if (MergeManager::GetActiveCostType(row) != ActiveCostType::diamonds) return offer;
            offer.kind = CellOffer::OpenBox;
            offer.gems = offer.fullGems = row->active_cost[1];
            return offer;
        case MergeItemStatus::open: FindWait(board, cell, item, offer); break;
        default: return offer;
    }
    if (!GuideSubSystem::Instance().isFinished(PresentOf(offer))) offer.gems = 0;
    return offer;
}

bool Take(MergeBoardEnum board, int cell, const CellOffer& offer, bool byVideo) {
    MergeItemPtr item = Model().GetBoardItem(cell, board);
    const TableMergeItem* row = RowOf(item);
    if (!row || offer.kind == CellOffer::None) return false;
    ReportPress(row, offer, byVideo);
    if (!byVideo) {
        if (!UserData::Instance().CanAfford(UserData::Diamond, offer.gems)) return false;
        UserData::Reason reason = offer.kind == CellOffer::Unlock       ? Protocol::ITEM_CHANGE_REASON_UNLOCK_MERGE_ITEM
                                  : offer.kind == CellOffer::OpenBubble ? Protocol::ITEM_CHANGE_REASON_BREAK_BUBBLE
                                                                        : Protocol::ITEM_CHANGE_REASON_SPEED_UP;
        if (offer.kind != CellOffer::Unlock) reason.data1 = std::to_string(row->id);
        if (offer.gems > 0)
            UserData::Instance().ConsumeRes(UserData::Diamond, offer.gems, reason);
        else
            GuideSubSystem::Instance().SaveStorage(PresentOf(offer));
    }
    if (offer.kind == CellOffer::SpeedUp) {
        if (byVideo)
            ShortenWait(board, cell, item, offer);
        else
            FinishWait(board, cell, item, offer.wait, /*byVideo=*/false);
        if (byVideo && offer.wait == SpeedUpType::timeProduct) return true;
        GameBIManager::Instance().SendGameEvent(
            byVideo ? Protocol::GAME_EVENT_BUILDINGS_CD_SUCCESS_RV : Protocol::GAME_EVENT_BUILDINGS_CD_SUCCESS_GEM,
            std::to_string(row->id));
        return true;
    }
    // Under its web it may be a box that has to be activated yet.
    if (offer.kind == CellOffer::Unlock && MergeManager::GetActiveCostType(row) != ActiveCostType::none)
        Model().SetNewBoardItem(cell, row->id, MergeItemStatus::open, RefreshItemSource::webUnlock, board);
    else
        Model().SetBoardItem(cell, row->id, MergeItemStatus::open, RefreshItemSource::webUnlock, board);
    if (offer.kind == CellOffer::Unlock) TryOpenBoxes(board, cell);
    if (offer.kind == CellOffer::OpenBubble)
        GameBIManager::Instance().SendMergeEvent({.MergeEventType = Protocol::MERGE_ITEM_CHANGE_BUBBLE,
                                                  .itemAId = row->id,
                                                  .ItemALevel = row->level,
                                                  .isChange = true,
                                                  .extras = {{"type", byVideo ? "rv" : "gem"}}});
    return true;
}

bool CanStartBox(MergeBoardEnum board, int cell) {
    MergeItemPtr item = Model().GetBoardItem(cell, board);
    return Is(item, MergeItemStatus::time) &&
           MergeManager::GetActiveCostType(RowOf(item)) == ActiveCostType::time_inactive &&
           !Model().IsHaveOpenBox(board);
}

bool StartBox(MergeBoardEnum board, int cell) {
    if (!CanStartBox(board, cell)) return false;
    MergeItemPtr item = Model().GetBoardItem(cell, board);
    item->activeTime = static_cast<uint64_t>(Now());
    Model().SetBoardItem(cell, item->id, MergeItemStatus::open, RefreshItemSource::notDeal, board);
    return true;
}

}
