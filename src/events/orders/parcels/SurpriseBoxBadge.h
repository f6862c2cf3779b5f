#pragma once
#include <string_view>

#include "game/orders/strip/OrderBadge.h"

namespace Game {

// The box that an order brings while a stray parcel is open, and for how long. A tap tells what may be in it.
class SurpriseBoxBadge : public OrderBadge {
public:
    static constexpr std::string_view View = "Merge/SurpriseBox";

    void OnCreate() override;
    void Init(const StorageOrderItem& order) override;
    void Refresh(const StorageOrderItem& order) override;

private:
    void ShowContents();

    int box = 0;
};

}
