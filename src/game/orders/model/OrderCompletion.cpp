// Serves an order: counts it, makes the next ones, takes the items and pays.
#include <algorithm>

#include "common/events/EventEnum.h"
#include "config/order/OrderConfigManager.h"
#include "game/economy/TaskProgress.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/orders/model/OrderEvents.h"
#include "game/orders/model/OrderHooks.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "platform/time/Timers.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/popups/Unasked.h"

namespace Game {

namespace {

constexpr auto OrderBoard = MergeBoardEnum::Main;

void CountAsTasks() {
    taskProgress.Post(TaskType::Serve, 1, 1);
    EventEnum::GiftBagProgressRefreshOrderTask.Post();
    EventEnum::CompleteOrder.Post();
}

void SendFinishBi(const ServedOrder& served) {
    std::string newIds, items;
    for (const OrderPtr& order : served.newOrders) newIds += (newIds.empty() ? "" : "_") + order->id.Get();
    for (int id : served.order->needItemIds) items += Format("{0}{1}:1", items.empty() ? "" : ",", id);
    GameBIManager::Instance().SendGameEvent(
        Protocol::GAME_EVENT_NEW_FINISH_TASK, Format("{0}_{1}", served.order->id.Get(), served.order->type.Get()),
        newIds, std::to_string(BaseOrderManager::FinishOrderCount()), {{"OrderItemNum", items}});
    OrderHooks::Instance().reported.Raise(served);
}

void PayOrder(ServedOrder& served) {
    const StorageOrderItem& order = *served.order;
    const OrderHooks& hooks = OrderHooks::Instance();
    const ResList promised = ResData::FromLists(order.rewardIds.Copy(), order.rewardNums.Copy());
    for (const ResData& reward : promised) {
        if (reward.id != UserData::Coin) continue;
        served.tips.push_back(reward);
        Saved<int>& total = SavedHome().totalDecoCoin;
        total = std::min<int64_t>(int64_t{total} + reward.count, INT32_MAX);
    }

    hooks.tokens.Raise(served);
    served.rewards = BaseOrderManager::AddReward(order.id, promised);
    served.extraRewards = BaseOrderManager::AddReward(
        order.id, ResData::FromLists(order.extraRewardIds.Copy(), order.extraRewardNums.Copy()));

    ResList eventTips;
    hooks.tip.Raise(served, eventTips);
    std::ranges::copy_if(eventTips, std::back_inserter(served.tips), [](const ResData& tip) { return tip.count > 0; });
}

}

BaseOrderManager::ItemCounts BaseOrderManager::GetOrderRequirementMap(const StorageOrderItem& order) {
    ItemCounts needs;
    for (size_t i = 0; i < order.needItemIds.Count(); ++i) needs[order.needItemIds[i]] += order.needItemNums[i];
    return needs;
}

BaseOrderManager::Stock BaseOrderManager::CountStock(int itemId) {
    Stock stock{.onBoard = MergeManager::Instance().GetMergeItemCounts(OrderBoard).Get(itemId)};
    if (const StorageMergeBoard* board = MergeManager::GetStorageBoard(OrderBoard))
        for (const auto* bag : {&board->bags, &board->vipBags})
            for (const MergeItemPtr& item : *bag) stock.inBags += item->id == itemId;
    return stock;
}

bool BaseOrderManager::HasAllItems(const StorageOrderItem& order) const {
    return std::ranges::all_of(GetOrderRequirementMap(order), [](const auto& need) {
        Stock stock = CountStock(need.key);
        return stock.onBoard + stock.inBags >= need.value;
    });
}

std::optional<ServedOrder> BaseOrderManager::Serve(OrderPtr order, ServeOptions options, OrderCardView* card) {
    if (isServing || !order || !CurrentOrders().Contains(order)) return std::nullopt;
    bool checkHave = options.checkHave && !IsDebugFinishOrder(order->id);
    if (checkHave && !HasAllItems(*order)) return std::nullopt;
    if (!UserData::Instance().CanAfford(UserData::Diamond, options.gems)) return std::nullopt;
    isServing = true;
    struct Reset {
        bool& flag;
        ~Reset() { flag = false; }
    } onExit{isServing};

    MergeManager& merge = MergeManager::Instance();
    const OrderHooks& hooks = OrderHooks::Instance();
    ItemCounts needs = GetOrderRequirementMap(*order);
    ServedOrder served{.order = order, .card = card, .isDiscount = options.isDiscount};
    for (int cell : merge.GetBoardItemIndex(needs, OrderBoard))
        served.boardItems.push_back({cell, merge.GetBoardItem(cell, OrderBoard)->id});

    if (options.gems > 0) UserData::Instance().ConsumeRes(UserData::Diamond, options.gems, {});
    CountAsTasks();
    AdLocalConfigHandle::Instance().RefreshJudgingData(AdLocalDataType::CompletedOrder);
    hooks.counted.Raise(served);
    RecordFinish(order);
    served.newOrders = TryCreateOrder(order);
    SendFinishBi(served);
    merge.ConsumeRequirement(needs, OrderBoard, checkHave);
    PayOrder(served);
    hooks.finished.Raise(served);

    EventEnum::ORDER_REFRESH.Post(OrderBoard);
    return served;
}

void BaseOrderManager::RecordFinish(const OrderPtr& order) {
    StorageOrder& saved = SavedOrders();
    saved.orders.Remove(order);
    ++saved.finishOrderCount;
    ++SavedGame().mysteryGift->mysteryGiftCompTaskCount;
    saved.lastFinishOrder.Set(order->slot, order);
    // The table id of a craze order is only a running number, which a scripted order could have too.
    bool hasRow = !order->orgId.empty() && order->orgId != "none" && TypeOfOrder(*order) != OrderType::CrazeOrder;
    if (hasRow) saved.finishOrderIds.TryAdd(order->orgId, order->orgId);
}

ResList BaseOrderManager::AddReward(const std::string& orderId, ResList rewards) {
    ItemChangeReasonArgs reason = Protocol::ITEM_CHANGE_REASON_MAIN_TASK_REWARD;
    reason.data1 = orderId;
    for (ResData& reward : rewards) {
        reward.id = RecoverCoinEvent::Get().ChangeTaskRewardType(reward.id);
        UserData::Instance().AddRes(reward.id, reward.count, reason);
    }
    return rewards;
}

int BaseOrderManager::GetDetectiveCoin(const StorageOrderItem& order) {
    constexpr int most = 16;
    int sum = 0;
    for (int id : order.needItemIds) sum += Config::OrderConfigManager::Instance().GetOrderItemPrice(id);
    return std::min(sum / 100 * 2 + 2, most);
}

// ---- With a card

bool BaseOrderManager::FinishOrder(OrderCardView* orderArea, ServeOptions options) {
    if (!orderArea || !orderArea->Order()) return false;
    std::optional<ServedOrder> served = Serve(orderArea->Order(), options, orderArea);
    if (!served) return false;
    AudioManager::PlaySound(SoundId::RewardsReveal);
    orderArea->PlayDelivery(*served);
    return true;
}

void BaseOrderManager::RewardAnimEndLogic(const ServedOrder& served) {
    OrderStripView::Get().FinishOrder(served);
    FinishOrderPopLogic();
}

void BaseOrderManager::WhenDelivered(std::function<void()> call) {
    constexpr double pause = 0.5;
    auto calls = afterDelivery->lock();
    if (!calls) {
        *afterDelivery = calls = std::make_shared<Calls>();
        auto timer = std::make_shared<TimerHandle>();
        *timer = Every(Presence::Owner(), "WhenDelivered", pause, pause, [this, calls, timer] {
            if (OrderStripView::Get().IsDelivering() || !MayOpen(Unasked::Answer)) return;
            timer->Cancel();
            afterDelivery->reset();
            for (const auto& tell : *calls) tell();
        });
    }
    calls->push_back(std::move(call));
}

void BaseOrderManager::FinishOrderPopLogic() {
    constexpr double delay = 1;
    if (GuideSubSystem::Instance().IsShowingGuide()) return;
    After(this, delay, [] {
        // A pop-up would catch the fingers of who goes on serving. The last order brings it.
        if (!OrderStripView::Get().IsDelivering()) AutoPopUpUIQueue::Instance().TaskFinishPopUIViewLogic();
    });
}

}
