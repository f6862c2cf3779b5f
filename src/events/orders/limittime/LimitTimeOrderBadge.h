#pragma once
#include "game/orders/strip/OrderBadge.h"

namespace Game {

// Gives the card of the limited-time order its colour, its prize and its countdown. Other cards stay as they are.
class LimitTimeOrderBadge : public OrderValueBadge {
public:
    void Init(const StorageOrderItem& order) override;
    void Refresh(const StorageOrderItem& order) override;

private:
    bool IsOpen() const override { return isEventOrder; }
    ResData ValueOf(const StorageOrderItem& order) const override;

    bool isEventOrder = false;
};

}
