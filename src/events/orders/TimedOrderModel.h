#pragma once
// What the events share that put an order with a deadline on the strip. The player joins once in a run. From then on
// the personal deadline counts, and the order goes when it passes. If the run ends sooner, only its card goes: the
// server may prolong the run.
#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "common/time/TimeTexts.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/model/EventPopUps.h"
#include "game/orders/model/BaseOrderManager.h"
#include "sdk/storage/records/Order.h"
#include "ui/windows/UIManager.h"

namespace Game {

template <class Record>
class TimedOrderModel : public EventModel<Record> {
public:
    using EventModel<Record>::Storage;

    bool IsJoin() const { return Storage().isJoin; }
    int OrderId() const { return Storage().orderId; }  // the row of the open order, or 0

    // --- The deadline

    // Also true once the last order is served. Before the player joins, the end of the run counts.
    bool IsTimeEnd() const { return (IsJoin() ? Storage().joinEndTime : Storage().activityEndTime) < this->Now(); }
    bool CanCreateOrderUI() const { return this->IsRunning() && !IsTimeEnd(); }
    int64_t GetJoinLeftTime() const { return TakesPart() ? std::max<int64_t>(this->Deadline() - this->Now(), 0) : 0; }
    std::string GetJoinEndTimeString() const {
        return TakesPart() ? CommonUtils::FormatLongToTimeStr(GetJoinLeftTime()) : "";
    }

    // Takes the order away if its deadline has passed. While the clock is in doubt, only its card goes.
    void CheckJoinEnd() {
        if (!IsJoin() || Storage().joinEndTime > this->Now()) return;
        if (this->IsEndCertain())
            RemoveOrder(Storage());
        else
            BaseOrderManager::Instance().HideOrders(orderType);
    }
    void CompleteAllOrder() {
        ChainOf(Storage()) = 0;
        Storage().joinEndTime = 0;
    }

    // Opens the window when the time or the run is over: if orders have been served since it was last looked at, and
    // also if some were served but not all, unless it has told that already. It also opens for whoever left the game
    // before the window that follows the last order.
    bool SayGoodbye(std::string_view window) const {
        const Record& record = Storage();
        const bool isAllServed =
            this->IsRunning() && record.joinEndTime == 0 && !BaseOrderManager::Instance().IsDelivering();
        const bool isLate = record.completeNum > 0 && record.joinEndTime > 0 && record.toldEndTime != this->Deadline();
        return IsJoin() && (isAllServed || this->HasEnded()) && (isLate || ShownOrders(record) < record.completeNum) &&
               IsOnDevice(window) && UIManager::Instance().OpenHomeWindow(window) != nullptr;
    }
    // For the window, when it shows no time. The time may also be missing because new files are on their way.
    void NoteGoodbye() {
        if (!this->HasTimeLeft()) Storage().toldEndTime = this->Deadline();
    }

    // Forgets the player's part in the event, so that they can join again.
    void DebugClear() {
        StorageBase::Clear(Storage());
        BaseOrderManager::Instance().TryRemoveOrder(orderType);
        this->InitServerDataFinish();
        ForgetFinishedOrders();
    }

protected:
    TimedOrderModel(EventInfo info, Sdk::Record<Record> StorageHome::*place, OrderType orderType)
        : EventModel<Record>(std::move(info), place), orderType(orderType) {}

    static constexpr int64_t Minute = 60'000;

    // Names the open order, or the rows that the next ones come from. It is 0 when none is to come.
    static Saved<int>& ChainOf(Record& record) {
        if constexpr (requires { record.orderId; })
            return record.orderId;
        else
            return record.groupId;
    }

    // How many of the orders that were served the window has shown.
    static int ShownOrders(const Record& record) {
        if constexpr (requires { record.animNum; })
            return record.animNum;
        else
            return record.animStage;
    }

    bool TakesPart() const { return this->Phase() != EventPhase::Closed && IsJoin(); }
    // Nobody joins who would not get all of their minutes before the run ends.
    bool MayJoinFor(int64_t minutes) const {
        return CanCreateOrderUI() && !IsJoin() && minutes * Minute < this->GetActivityLeftTime();
    }
    // Lets the rows of the sheet be served again.
    virtual void ForgetFinishedOrders() {}

    OrderList OpenOrders() const { return BaseOrderManager::Instance().GetOrdersByType(orderType); }
    // Replaces what the order pays besides its coins.
    static void Promise(StorageOrderItem& order, const ResList& rewards) {
        order.extraRewardIds.Clear();
        order.extraRewardNums.Clear();
        for (const ResData& reward : rewards) {
            order.extraRewardIds.Add(reward.id);
            order.extraRewardNums.Add(reward.count);
        }
    }

private:
    struct RemovedOrder {
        std::string run;
        int chain = 0;
        OrderList orders;
    };

    void RemoveOrder(Record& record) {
        if (!record.isJoin || ChainOf(record) == 0) return;
        BaseOrderManager& orders = BaseOrderManager::Instance();
        *removed = {record.activityId, ChainOf(record), orders.GetOrdersByType(orderType)};
        orders.TryRemoveOrder(orderType);
        ChainOf(record) = 0;
    }
    // The deadline may have passed only because the clock was wrong for a moment.
    void BringBackOrder() {
        if (removed->run != this->ActivityId || !IsJoin() || IsTimeEnd()) return;
        RemovedOrder back = std::exchange(*removed, {});
        ChainOf(Storage()) = back.chain;
        for (const OrderPtr& order : back.orders) SavedOrders().orders.Add(order);
    }
    void ShowOrder() {
        const OrderList open = OpenOrders();
        if (!open.empty() && CanCreateOrderUI()) BaseOrderManager::AnnounceOrders(open);
    }

    void OnPhaseBegins(EventPhase phase) override {
        if (phase != EventPhase::Running) return BaseOrderManager::Instance().HideOrders(orderType);
        BringBackOrder();
        ShowOrder();
    }
    void OnScheduled() override { ShowOrder(); }  // the strip leaves it out if it was filled before the schedule came
    void ClearForNewRun(Record& record) override {
        BaseOrderManager::Instance().TryRemoveOrder(orderType);  // of the last run
        StorageBase::Clear(record);
    }
    // Also runs when the deadline passes: an order that expires while the player is away has no card to remove it.
    ResList Settle(Record& record) override {
        if (record.joinEndTime <= this->Now()) RemoveOrder(record);
        return {};
    }
    void CleanUp(Record& record) override { RemoveOrder(record); }

    const OrderType orderType;
    OfPlayer<RemovedOrder> removed;
};

}
