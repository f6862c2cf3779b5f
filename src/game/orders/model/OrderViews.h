#pragma once
// What the order model knows of the strip and its cards.
#include <string_view>

#include "framework/Replaceable.h"
#include "game/orders/model/OrderTypes.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Game {

struct ServedOrder;

// A card sets up and refreshes its badges in this order.
enum class OrderBadgeKind {
    LimitTimeOrder,
    Detective,
    CatSwimming,
    OrderLine,
    CrazeOrder,
    ThemeDecoration,
    StarJourney,
    BalloonRacing,
    MoleBurrowing,
    FrenzyCard,
    WatermelonTwo,
    WatermelonThree,
    WatermelonFour,
    WatermelonSix,
    WatermelonFive,
    SurpriseBox,
    DayLoop,
    WeekReward,
    FishCulture,
};

class OrderCardView : public Component {
public:
    virtual const OrderPtr& Order() const = 0;
    virtual bool IsComplteTask() const = 0;  // every wanted item is at hand
    virtual Vec3 ButtonPosition() const = 0;
    virtual Vec3 BadgePosition(OrderBadgeKind kind) const = 0;
    // Animates what has already happened, and ends with BaseOrderManager::RewardAnimEndLogic.
    virtual void PlayDelivery(const ServedOrder& served) = 0;
};

class OrderStripView : public Replaceable<OrderStripView> {
public:
    virtual bool Exists() const { return false; }
    virtual OrderCardView* FindCard(std::string_view /*orderId*/) const { return nullptr; }
    virtual bool IsDelivering() const { return false; }  // a served card is still on the strip
    virtual void FinishOrder(const ServedOrder&) {}      // the card leaves and those of the new orders come
};

}
