#pragma once
#include <string_view>

#include "events/offers/week/WeekRewardModel.h"
#include "game/orders/strip/OrderBadge.h"

namespace Game {

// Shows on the week's order how long the week lasts. While the order cannot be served, a panel covers the card with a
// countdown or with a button that leads to the offer.
class WeekRewardBadge : public OrderBadge {
public:
    static constexpr std::string_view View = "Merge/WeekreWard";

    void OnCreate() override;
    void Init(const StorageOrderItem& order) override;
    void Refresh(const StorageOrderItem& order) override;

private:
    void ShowTimes();

    WeekRewardModel::OrderStateEnum shown = WeekRewardModel::OrderStateEnum::None;  // stays so on any other order
};

}
