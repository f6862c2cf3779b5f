#pragma once
#include "game/orders/model/OrderHooks.h"
#include "game/orders/strip/BaseOrderArea.h"

namespace Game {

// Gives every order card a badge of the class T, whose View it shows. OrderBadge.h tells how to write one.
template <class T, BaseOrderArea::BadgePlace place = BaseOrderArea::BadgePlace::Beside>
void AddOrderBadge(OrderBadgeKind kind) {
    OrderHooks::Instance().badge.Add(kind,
                                     Unowned([kind](BaseOrderArea& card) { card.AddBadge<T>(kind, T::View, place); }));
}

}
