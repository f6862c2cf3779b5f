#include "events/kit/score/ScoreSheets.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "game/orders/model/OrderValue.h"
#include "sdk/storage/records/Order.h"

namespace Game {

int OrderPoints::ScoreOf(int value) const {
    if (Coefficient == 0) return 1;
    double score = std::nearbyint(static_cast<float>(value) / static_cast<float>(Coefficient));  // halves go to even
    return static_cast<int>(std::clamp<double>(score, 1, INT32_MAX));
}

int PointsOf(const Config::Table<ItemPoints>& rows, int itemId) {
    const ItemPoints* row = rows.Find(itemId);
    return row ? int(row->Price) : 0;
}

int PointsOf(const Config::Table<OrderPoints>& rows, const StorageOrderItem& order) {
    const OrderPoints* row = rows.Find(order.slot);
    return row ? row->ScoreOf(CommonUtils::GetTaskValue(&order)) : 0;
}

}
