// Joins the orders to the game: to loading, the board, the level and the merge screen.
#include "framework/Feature.h"
#include "game/economy/ExperenceModel.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/orders/creators/FixedCreators.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/orders/strip/UIPopupCompleteOrderController.h"
#include "liveops/entries/EntryPlaces.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

class OrdersForBoard : public BoardOrders {
public:
    bool IsItemWanted(int itemId) const override { return Orders().IsOrderRequirementItem(itemId); }
    bool IsItemReady(int itemId) const override { return Orders().IsFinishAndOrderRequirement(itemId); }
    OrderedMap<int, int> NeededItems() const override {
        return Orders().GetOrderNeedCounts(BaseOrderManager::Among::Shown);
    }
    bool IsFinished(int orderId) const override { return Orders().IsFinishOrder(orderId); }
    Value CreateOrderForNewItem(int itemId) override {
        OrderPtr order = CreatorMergeLineFix::TryCreateOrder(itemId);
        return order ? Value(order) : Value();
    }

private:
    static BaseOrderManager& Orders() { return BaseOrderManager::Instance(); }
};

}

void AddOrders(Feature& feature) {
    feature.Provide<OrdersForBoard>();
    feature.OnLoad(LoadStep::Orders, [] { BaseOrderManager::Instance().Init(); });
    feature.OnInit([] {
        ExperenceModel::Instance().levelRaised.Add(LevelRaisedOrder::Orders,
                                                   [](int) { BaseOrderManager::Instance().AutoTryCreateOrder(); });
    });
    BoardHooks::Instance().screenMade.Add(MergeScreenOrder::Orders, [](MergeMainController& screen) {
        screen.Child("Root/TaskList").Attach<BaseOrderController>();
    });
    feature.Add(EntryHost{EntryPlace::OrderStrip, [] {
                              BaseOrderController* strip = BaseOrderController::Instance();
                              return strip ? &strip->DynamicParent() : nullptr;
                          }});
    feature.Window<UIPopupCompleteOrderController>(UINameConst::UIPopupCompleteOrder, {.items = {11003, 11003, 11202}});
}

}
