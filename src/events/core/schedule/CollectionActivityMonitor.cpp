#include "events/core/schedule/CollectionActivityMonitor.h"

#include "common/events/EventEnum.h"

namespace Game {

void CollectionActivityMonitor::RegisterCollectionEvent() {
    if (registration) return;
    registration = std::make_unique<Registration>();
    const Object* owner = registration.get();
    auto once = [this](CollectionType type) { return [this, type] { TryRefreshCollection(type, 1, Done); }; };
    auto coins = [this](int count, const ItemChangeReasonArgs&) { TryRefreshCollection(Coins, count, Done); };

    EventEnum::FLASH_SALE_REFRESH.Listen({owner, once(FlashSaleRefreshed)});
    EventEnum::BreakBubble.Listen({owner, once(BubbleBroken)});
    EventEnum::CompleteOrder.Listen({owner, once(OrderCompleted)});
    EventEnum::AddCoin.Listen({owner, coins});
    EventEnum::AddRecoverCoinStar.Listen({owner, coins});
    EventEnum::AddRes.Listen({owner, [this](int id, int count) { TryRefreshCollection(id, count, Gained); }});
    EventEnum::ConsumeRes.Listen({owner, [this](int id, int count) { TryRefreshCollection(id, count, Spent); }});
    EventEnum::MergeItem.Listen({owner, once(Merged)});
}

void CollectionActivityMonitor::TryRefreshCollection(int collectionType, int collection, int targetType) const {
    if (CheckOpen()) _onCollection(collectionType, collection, targetType);
}

}
