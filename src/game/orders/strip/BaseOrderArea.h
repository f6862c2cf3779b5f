#pragma once
// One card of the order strip: the customer, up to three wanted items, the reward, and a button once everything is at
// hand. The strip pools its cards: Init shows an order, and Complete resets the card when that order has left.
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/orders/model/BaseOrderManager.h"
#include "platform/scene/Node.h"
#include "platform/time/Routine.h"

namespace Game {

class BaseOrderCell;
class OrderBadge;

class BaseOrderArea : public OrderCardView {
public:
    static constexpr std::string_view View = "Merge/BaseOrderItem";
    static constexpr int AnyItem = -1;

    // ---- The order

    void Init(OrderPtr shown);
    // Counts the wanted items again if the order wants that item, and returns true if it can be served then. The
    // first count of a visit is quiet.
    enum class Recount { Initial, AfterChange };
    bool RefreshView(int mergeId, Recount recount);
    void Complete();

    const OrderPtr& Order() const override { return order; }
    std::string_view OrderOnlyId() const;  // both are empty without an order
    std::string_view OrderOrgId() const;
    bool ContainsNeedId(int itemId) const;
    int GetFirstNeedItemId() const;
    bool IsComplteTask() const override { return isCompleteTask; }
    bool IsComplteSubTask() const { return isCompleteSubTask; }  // at least one item is at hand
    const std::vector<int>& CompleteTaskUseBagItemList() const { return bagItems; }
    int HeadIndex() const { return headIndex; }

    bool CanTouchComplete = false;  // the strip allows it once the card has appeared
    int SiblingIndex = 0;           // its position among the cards

    // ---- Serving

    bool IsDelivering() const { return isServed && !isDelivered; }  // items and rewards fly
    void EndDelivery() { isDelivered = true; }                      // the card only has to leave
    // Serves without the items, for gems. Returns false if the order cannot be served at the moment.
    bool OnSpecialComplete(bool isDiscount, int gems = 0);
    void PlayDelivery(const ServedOrder& served) override;

    // ---- Parts

    Node& Body() const { return *body; }  // holds all that is visible
    const std::array<Ref<BaseOrderCell>, 3>& OrderCells() const { return cells; }
    Node* GetCellTransform(int index) const;  // a reward slot, or null
    Node& GuideObj() const;
    Vec3 ButtonPosition() const override;

    // ---- Badges

    // Beside puts the view in the grid next to the customer; OnCard leaves its place to the view. ForCustomer is for
    // the panels of orders that have no customer.
    enum class BadgePlace { Beside, OnCard, ForCustomer };
    template <class T>
    T& AddBadge(OrderBadgeKind kind, std::string_view view, BadgePlace place = BadgePlace::Beside) {
        T* badge = MakeBadgeNode(view, place).template Attach<T>();
        badges[kind] = badge;
        return *badge;
    }
    OrderBadge* Badge(OrderBadgeKind kind) const { return badges.Get(kind).Get(); }
    bool ShowsBadge(OrderBadgeKind kind) const;
    Node* BadgeNode(OrderBadgeKind kind) const;  // null until its event has added the badge; so are the following
    Node* StarJourneyTrans() const { return BadgeNode(OrderBadgeKind::StarJourney); }
    Node* GetFrenzyCardTrans() const { return BadgeNode(OrderBadgeKind::FrenzyCard); }
    Node* GetSummerWatermelonTwoTrans() const { return BadgeNode(OrderBadgeKind::WatermelonTwo); }
    Node* GetSummerWatermelonThreeTrans() const { return BadgeNode(OrderBadgeKind::WatermelonThree); }
    Node* GetSummerWatermelonFourTrans() const { return BadgeNode(OrderBadgeKind::WatermelonFour); }
    Node* GetSummerWatermelonFiveTrans() const { return BadgeNode(OrderBadgeKind::WatermelonFive); }
    Node* GetSummerWatermelonSixTrans() const { return BadgeNode(OrderBadgeKind::WatermelonSix); }
    Vec3 BadgePosition(OrderBadgeKind kind) const override;  // the card's middle without such a badge
    void ShowCountdown(int64_t milliseconds);

    // ---- Looks

    float Play(std::string_view state);  // returns its length in seconds
    void PlayShake() { Play("shake"); }
    void PlayCompleteEf(bool playBomEf, bool delayAnim = false);
    void SetArrowActive(bool isShown);
    void CheckTaskGuide();
    void StartTaskGuide();
    void RefreshWaringStatus();
    void RefreshDebugModule();
    void RefreshRepeating();
    void SlideIntoPlace();  // from where the layout had it before

    void OnCreate() override;

private:
    void ShowRewards();
    void ShowWishes();
    void ShowPortrait();
    int CountBadges() const;
    int BadgesInColumn() const;
    void FitWidth();
    Node& MakeBadgeNode(std::string_view view, BadgePlace place);
    Routine AfterDelay(float seconds, void (BaseOrderArea::*step)());
    void PlayReady() { Play("Finish_01"); }
    void PlayReadySound();

    bool AcceptsTap() const;
    void OnCompleteButton();
    bool Deliver(BaseOrderManager::ServeOptions options);

    OrderPtr order;
    bool isCompleteTask = false, isCompleteSubTask = false;
    bool isServed = false;      // the card keeps its looks until it has left
    bool isDelivered = false;   // all that it gets and gives has landed
    std::vector<int> bagItems;  // one entry for each item that would come out of a bag
    int headIndex = -1;
    int coinKind = 0;                         // the resource that the card shows in place of coins
    bool isFestive = false;                   // missing items stand on pink
    int shownBadges = 0, badgesInColumn = 0;  // at the last layout
    std::optional<float> restX;

    Ref<Node> body, badgeGrid, portrait;
    std::array<Ref<BaseOrderCell>, 3> cells;
    OrderedMap<OrderBadgeKind, Ref<OrderBadge>> badges;
};

}
