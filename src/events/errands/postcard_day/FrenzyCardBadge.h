#pragma once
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
    bool isOpenOrder = false;
    int shownCard = 0;
    bool isExchanged = false;  // it shows what arrives in place of the card
};

}
