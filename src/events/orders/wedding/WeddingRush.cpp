// Joins Wedding Rush to the game.
#include <algorithm>
#include <iterator>
#include <optional>

#include "common/events/EventEnum.h"
#include "events/kit/EventSetup.h"
#include "events/orders/TrialProducer.h"
#include "events/orders/wedding/CrazeOrderBadge.h"
#include "events/orders/wedding/CrazeOrderModel.h"
#include "events/orders/wedding/UICrazeOrderMainController.h"
#include "framework/DebugPanel.h"
#include "game/orders/model/OrderEvents.h"
#include "game/orders/strip/AddOrderBadge.h"
#include "platform/data/JsonValue.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

CrazeOrderModel& Wedding() {
    return CrazeOrderModel::Instance();
}

class WeddingSlot : public CrazeOrderEvent {
    bool CanCreateOrderUI() const override { return Wedding().CanCreateOrderUI(); }
    bool IsRunning() const override { return Wedding().IsOpened() && !Wedding().IsTimeEnd(); }
    std::vector<OrderRow> OrderRows() const override {
        std::vector<OrderRow> rows;
        const int band = Wedding().AdaptOrderLevel(Wedding().CrazeOrder().groupId);  // new sheets may have other bands
        for (const CrazeOrderModel::Order* row : Wedding().GetOrderConfig(band))
            rows.push_back({row->Stage, row->MinDifficulty, row->MaxDifficulty, row->CoinFactor});
        return rows;
    }
    std::vector<StageRow> StageRows() const override {
        std::vector<StageRow> rows;
        for (const CrazeOrderModel::Stage& stage : CrazeOrderModel::Stages())
            rows.push_back({stage.Id, stage.OrderNum, ResData::FromLists(stage.RewardIds, stage.RewardNums)});
        return rows;
    }
    ResList FinalRewards() const override { return Wedding().FinalRewards(); }
    void CompleteAllOrder() override { Wedding().CompleteAllOrder(); }
    void OpenFinishedWindow() override {
        BaseOrderManager::Instance().WhenDelivered(
            [expected = CurrencyGroupManager::Instance().Expect(Wedding().FinalRewards())] {
                UIManager::Open<UICrazeOrderMainController>({.expected = expected});
            });
    }
};

void JoinWedding() {
    EventTrials::ProvideProducer();
    Wedding().TryJoin();
}

// Serves the orders of a course. They pay coins besides its prize.
ResList ServeCourse() {
    ResList won;
    auto add = [&won](const ResList& rewards) { std::ranges::copy(rewards, std::back_inserter(won)); };
    BaseOrderManager& orders = BaseOrderManager::Instance();
    const int stage = Wedding().CrazeOrder().stage;
    while (Wedding().CrazeOrder().stage == stage) {
        OrderList open = orders.GetOrdersByType(OrderType::CrazeOrder);
        auto served = open.empty() ? std::nullopt : orders.Serve(open.front(), {.checkHave = false});
        if (!served) break;
        EventEnum::ORDER_REMOVE_REFRESH.Post({served->order->id});  // the strip had no part in it
        BaseOrderManager::AnnounceOrders(served->newOrders);
        add(served->rewards);
        add(served->extraRewards);
    }
    if (!won.empty() && Wedding().IsComplete()) add(Wedding().FinalRewards());
    return won;
}

void SetServedOrders(int count) {
    Wedding().RequireSheets();
    const auto& stages = CrazeOrderModel::Stages();
    Wedding().CrazeOrder().completeNum = std::clamp(count, 0, int{stages.At(stages.Count() - 1)->OrderNum});
}

}

void AddWeddingRush(Feature& feature) {
    EventSetup event(feature, Wedding(), {.join = JoinWedding, .earn = ServeCourse});
    event.Window<UICrazeOrderMainController>(UINameConst::UICrazeOrderMain);
    event.PopUp("CrazeOrderModel.CanShowJoin", [] { return Wedding().CanShowJoin(); });
    event.EndPopUp("CrazeOrderModel.SayGoodbye", [] { return Wedding().SayGoodbye(UINameConst::UICrazeOrderMain); });

    feature.Provide<WeddingSlot>();
    AddOrderBadge<CrazeOrderBadge, BaseOrderArea::BadgePlace::ForCustomer>(OrderBadgeKind::CrazeOrder);

    constexpr const char* category = "订单狂热";
    feature.Option({"ClearCrazeOrder", category, "清理订单狂热"}, DebugPanel::HideThen([] { Wedding().DebugClear(); }));
    feature.Option({"crazeNum", category, "设置完成任务数量"}, SetServedOrders, [] { return Wedding().CompleteNum(); });
}

}
