// Joins While It Is Hot to the game.
#include "events/kit/EventSetup.h"
#include "events/orders/TrialProducer.h"
#include "events/orders/limittime/LimitTimeOrderBadge.h"
#include "events/orders/limittime/LimitTimeOrderConfigManager.h"
#include "events/orders/limittime/LimitTimeOrderModel.h"
#include "events/orders/limittime/UIPopupLimitedTimeOrderController.h"
#include "framework/DebugPanel.h"
#include "game/orders/model/OrderEvents.h"
#include "game/orders/strip/AddOrderBadge.h"

namespace Game {

namespace {

LimitTimeOrderModel& HotOrder() {
    return LimitTimeOrderModel::Instance();
}

const Config::LimitTimeOrderConfig* FindRow(int id) {
    return Config::LimitTimeOrderConfigManager::Instance().LimitTimeOrderConfigList.Find(id);
}

class HotOrderSlot : public LimitTimeOrderEvent {
    bool CanCreateOrderUI() const override { return HotOrder().CanCreateOrderUI(); }
    bool IsRunning() const override { return HotOrder().IsOpened() && !HotOrder().IsTimeEnd(); }
    bool HasOrderRow(int id) const override { return FindRow(id) != nullptr; }
    void CompleteAllOrder() override { HotOrder().CompleteAllOrder(); }
};

void JoinHotOrder() {
    EventTrials::ProvideProducer();
    HotOrder().TryJoin();
}

ResList ServeHotOrder() {
    const Config::LimitTimeOrderConfig* row = FindRow(HotOrder().OrderId());
    if (!row || !BaseOrderManager::Instance().Serve(HotOrder().OpenOrder(), {.checkHave = false})) return {};
    return ResData::FromLists(row->RewardIds, row->RewardNums);
}

}

void AddLimitTimeOrder(Feature& feature) {
    EventSetup event(feature, HotOrder(), {.join = JoinHotOrder, .earn = ServeHotOrder});
    event.Window<UIPopupLimitedTimeOrderController>(UINameConst::UIPopupLimitedTimeOrder);
    event.PopUp("LimitTimeOrderModel.CanShowJoin", [] { return HotOrder().CanShowJoin(); });

    feature.Provide<HotOrderSlot>();
    AddOrderBadge<LimitTimeOrderBadge>(OrderBadgeKind::LimitTimeOrder);

    feature.Option({"ClearTimeOrder", "限时任务", "清理限时任务"},
                   DebugPanel::HideThen([] { HotOrder().DebugClear(); }));
}

}
