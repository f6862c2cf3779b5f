#include "game/orders/model/OrderTypes.h"

#include "sdk/storage/records/Order.h"

namespace Game {

SlotType SlotOf(const StorageOrderItem& order) {
    return static_cast<SlotType>(order.slot.Get());
}

OrderType TypeOfOrder(const StorageOrderItem& order) {
    return static_cast<OrderType>(order.type.Get());
}

bool IsEventOrder(const StorageOrderItem& order) {
    OrderType type = TypeOfOrder(order);
    return type == OrderType::LimitTime || type == OrderType::LimitLine || type == OrderType::CrazeOrder ||
           type == OrderType::WeekReward;
}

}
