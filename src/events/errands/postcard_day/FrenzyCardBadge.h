#pragma once
#include <string>
#include <string_view>

#include "game/orders/strip/OrderBadge.h"

namespace Game {

// Shows on an order's card the pack that the order brings.
class FrenzyCardBadge : public OrderBadge {
public:
    static constexpr std::string_view View = "Merge/FrenzyCardGroup";

    void Init(const StorageOrderItem& order) override;
    void Refresh(const StorageOrderItem& order) override;

private:
    int cardId = 0;
    std::string askedInRun;  // an order may be older than the run
};

}
