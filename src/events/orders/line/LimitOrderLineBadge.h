#pragma once
#include <string_view>

#include "game/orders/strip/OrderBadge.h"

namespace Game {

// Stands in the customer's place on an order of the chain. It shows the prize, the progress and the time left, and a
// tap opens the event's window.
class LimitOrderLineBadge : public OrderBadge {
public:
    static constexpr std::string_view View = "Merge/LimitOrder";

    void OnCreate() override;
    void Init(const StorageOrderItem& order) override;
    void Refresh(const StorageOrderItem& order) override;
};

}
