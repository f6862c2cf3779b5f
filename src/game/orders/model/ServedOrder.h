#pragma once
#include <vector>

#include "game/economy/ResData.h"
#include "game/orders/model/OrderViews.h"

namespace Game {

// What serving an order did. The model fills it step by step and the hooks read it; then the card animates it.
struct ServedOrder {
    struct BoardItem {
        int cell, id;
    };
    // What came out of a badge.
    struct Gift {
        OrderBadgeKind badge;
        ResList rewards;
    };

    OrderPtr order;
    Ref<OrderCardView> card;  // null when the order was served without a screen
    bool isDiscount = false;  // the star journey's shop served it at a reduced price
    std::vector<BoardItem> boardItems;
    OrderList newOrders;
    ResList rewards, extraRewards;  // as they were paid; an event may have changed their kind
    std::vector<Gift> gifts;        // an event has paid them already, and the card lets them fly
    ResList tokens;                 // the same, but the event lets them fly; its icon waits for them
    ResList tips;                   // the coins first, then what events paid

    // World positions where flights begin. Both are the origin without a card.
    Vec3 BadgePosition(OrderBadgeKind kind) const { return card ? card->BadgePosition(kind) : Vec3(); }
    Vec3 ButtonPosition() const { return card ? card->ButtonPosition() : Vec3(); }
};

}
