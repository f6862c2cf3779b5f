// Joins Five Courses to the game.
#include "events/kit/EventSetup.h"
#include "events/orders/TrialProducer.h"
#include "events/orders/line/LimitOrderLineBadge.h"
#include "events/orders/line/LimitOrderLineModel.h"
#include "events/orders/line/UIPopupLimitOrderLineController.h"
#include "framework/DebugPanel.h"
#include "game/orders/strip/AddOrderBadge.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

LimitOrderLineModel& Line() {
    return LimitOrderLineModel::Instance();
}

class OrderLineSlot : public LimitOrderLineEvent {
    bool CanCreateOrderUI() const override { return Line().CanCreateOrderUI(); }
    bool IsRunning() const override { return Line().IsOpened() && !Line().IsTimeEnd(); }
    std::optional<Group> FindGroup(int id) const override {
        const LimitOrderLineModel::Chain* chain = Line().FindChain(id);
        if (!chain) return std::nullopt;
        return Group{chain->OrderIds, ResData::FromLists(chain->RewardIds, chain->RewardNums)};
    }
    std::optional<BandedOrder> FindOrderRow(int id) const override { return LimitOrderLineModel::FindOrderRow(id); }
    void UpdateJoinTime(int orderId) override { Line().UpdateJoinTime(orderId); }
    void CompleteAllOrder() override { Line().CompleteAllOrder(); }
    void OpenFinishedWindow() override {
        BaseOrderManager::Instance().WhenDelivered(
            [expected = CurrencyGroupManager::Instance().Expect(Line().GetGroupRewards())] {
                UIManager::Open<UIPopupLimitOrderLineController>({.isCompleteAll = true, .expected = expected});
            });
    }
};

void JoinOrderLine() {
    EventTrials::ProvideProducer();
    Line().TryJoin();
}

bool ServeCourse() {
    BaseOrderManager& orders = BaseOrderManager::Instance();
    const OrderList open = orders.GetOrdersByType(OrderType::LimitLine);
    return !open.empty() && orders.Serve(open.front(), {.checkHave = false});
}

ResList ServeAllCourses() {
    if (Line().OrderId() == 0) return {};
    while (ServeCourse()) {
    }
    const bool isDone = BaseOrderManager::Instance().GetOrdersByType(OrderType::LimitLine).empty();
    return isDone ? Line().GetGroupRewards() : ResList();
}

// Some covers come off, and the rest waits. Nobody may begin a chain that a run leaves no time for.
LimitOrderLineArgs ShowSomeCourses() {
    if (!Line().IsJoin()) {
        EventTrials::Schedule(Line(), {.end = 71 * 3600});
        JoinOrderLine();
    }
    Line().Storage().completeNum = 3;
    return {};
}

void LogOrderLineStatus() {
    Log::Info("界面 {0}", UINameConst::UIPopupLimitOrder);
    Log::Info("活动GUID {0}", Line().Guid());
    Log::Info("活动是否开启 {0}", Line().IsUnlocked() ? "True" : "False");
    Log::Info("获取到服务器信息 {0}", WriteJson(Line().Storage()));
}

}

void AddLimitOrderLine(Feature& feature) {
    EventSetup event(feature, Line(), {.join = JoinOrderLine, .earn = ServeAllCourses});
    event.Window<UIPopupLimitOrderLineController>(UINameConst::UIPopupLimitOrder, ShowSomeCourses);
    event.PopUp("LimitOrderLineModel.CanShowJoin", [] { return Line().CanShowJoin(); });
    event.EndPopUp("LimitOrderLineModel.SayGoodbye", [] { return Line().SayGoodbye(UINameConst::UIPopupLimitOrder); });

    feature.Provide<OrderLineSlot>();
    AddOrderBadge<LimitOrderLineBadge, BaseOrderArea::BadgePlace::ForCustomer>(OrderBadgeKind::OrderLine);

    constexpr const char* category = "限时任务链";
    feature.Option({"ClearTimeOrderLine", category, "清理限时任务"}, DebugPanel::HideThen([] { Line().DebugClear(); }));
    feature.Option({"Console_LimitTimeOrderLine", category, "控制台输出"}, LogOrderLineStatus);
}

}
