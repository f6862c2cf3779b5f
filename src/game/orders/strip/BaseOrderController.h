#pragma once
// The scrolling strip of order cards above the board. It shows a card for each open order, event orders first, then
// those that can be served, then those that are partly at hand. It counts again when the board or the bag changes and
// scrolls a card into view when it becomes ready. Side widgets and the entries of events stand before the cards.
#include <string>
#include <string_view>
#include <vector>

#include "common/view/ScrollTo.h"
#include "game/orders/model/ServedOrder.h"
#include "platform/core/Callback.h"
#include "platform/core/Value.h"
#include "platform/time/Routine.h"
#include "platform/time/Tween.h"

namespace Game {

struct CellChange;
class BaseOrderArea;
class OrderStripWidgets;

class BaseOrderController : public Component, public OrderStripView {
public:
    using Cards = std::vector<BaseOrderArea*>;  // the strip never destroys a card

    static BaseOrderController* Instance();  // null before the merge screen is made

    // ---- Cards; each lookup returns null when there is no such card

    const Cards& OrderAreas() const { return orderAreas; }  // as they stand
    BaseOrderArea* GetTaskItem(std::string_view orderId) const;
    BaseOrderArea* GetOrderArea(std::string_view orderId) const { return GetTaskItem(orderId); }
    bool HaveOrder(std::string_view orderId) const { return GetTaskItem(orderId) != nullptr; }
    BaseOrderArea* GetTaskItemBySlot(SlotType slot) const;
    BaseOrderArea* GetTaskItemByType(OrderType type) const;
    BaseOrderArea* GetOrderAreaByIndex(int position) const;
    Node* GetFirstOrderGuide() const;
    bool FirstOrderIsComplete() const;
    int GetFirstOrderNeedItemId() const;                                   // -1 without a card
    Cards GetNotCompletedOrders() const;                                   // all cards when all are ready
    Cards GetStarJourneyOrder() const { return GetNotCompletedOrders(); }  // those that its shop offers to serve
    Cards GetCardsWithBadge(OrderBadgeKind kind) const;                    // those that show it now
    BaseOrderArea* GetStarJourneyIndex() const;                            // the first card that earns stars
    BaseOrderArea* GetFrenzyCardIndex() const;                             // the first card that earns a frenzy card
    std::vector<Vec3> GetSurpriseBoxPosition() const;                      // of every box on a card, in the world
    void RefreshDebugModule();

    // ---- Side widgets

    Node& DynamicParent() const { return *content; }  // entries of events are created below it
    void UpdateSibling();

    // ---- Scrolling

    Node& ContentRect() const { return *content; }  // its anchored x is the scroll position
    bool IsMoving() const { return scrolling.IsRunning(); }
    void FinishOrderDoAnchorPos(int position);  // brings the card at that position into view
    void ScrollToOrder();                       // to the first ready card, if there is one
    enum class ScrollIf { Always, Hidden };
    void ScrollToTarget(const Node& target, CommonUtils::MoveTargetType targetAnchor,
                        CommonUtils::MoveTargetType viewportAnchor, ScrollIf condition);
    Vec3 ScrollBackTo(const Node& tile);  // to one before the cards; returns where its middle will be in the world
    void StopScrollView();

    // ---- For the model

    bool Exists() const override { return true; }
    OrderCardView* FindCard(std::string_view orderId) const override;
    bool IsDelivering() const override;
    void FinishOrder(const ServedOrder& served) override;

    void OnCreate() override;
    void OnStart() override;
    void OnShow() override;
    void OnLate() override;
    void OnHide() override;

private:
    BaseOrderArea* FirstCardWithBadge(OrderBadgeKind kind) const;
    bool IsLive() const { return hasStarted && IsShown(); }
    void InitOrderArea();
    BaseOrderArea* InitOrderItem(const OrderPtr& order);
    void Recycle(BaseOrderArea& card);

    void MergeBoardRefresh(const CellChange& cell);
    void RecountAll();
    struct Change;
    void Recount(const Change& change);
    void RefreshOrderItemsSibling();
    void GuideTipsLogic();

    void TryCreateOrderRefresh(const Value::List& list);
    void OrderRemoveRefresh(const std::vector<std::string>& orderIds);
    void RefreshOrder(const OrderList& orders);
    Routine Appear(BaseOrderArea* card);
    Routine Leave(BaseOrderArea* card);
    Routine LeaveServed(BaseOrderArea* card, ServedOrder served);
    Routine FinishOrderLocation();
    float WidthOfShownChildren() const;

    Ref<Node> content;
    Ref<ScrollView> scrollView;
    Ref<OrderStripWidgets> widgets;
    Cards orderAreas, freeCards, allCards;
    Tween scrolling;
    float laidOutWidth = 0;
    bool hasStarted = false;
};

}
