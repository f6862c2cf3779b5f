#include "liveops/schedule/CollectionActivityMonitor.h"

#include "common/events/EventEnum.h"

namespace Game {

void CollectionActivityMonitor::RegisterCollectionEvent() {
    if (registration) return;
    registration = std::make_unique<Registration>();
    const Object* owner = registration.get();
    auto once = [this](CollectionType type) { return [this, type] { TryRefreshCollection(type, 1, Done); }; };
    const Callback<int> coins{owner, [this](int count) { TryRefreshCollection(Coins, count, Done); }};

    EventEnum::FLASH_SALE_REFRESH.Listen({owner, once(FlashSaleRefreshed)});
    EventEnum::BreakBubble.Listen({owner, once(BubbleBroken)});
    EventEnum::CompleteOrder.Listen({owner, once(OrderCompleted)});
    // The reason of the gain, which follows the count, is of no interest here.
    Event<int>{EventEnum::AddCoin}.Listen(coins);
    Event<int>{EventEnum::AddRecoverCoinStar}.Listen(coins);
    EventEnum::AddRes.Listen({owner, [this](int id, int count) { TryRefreshCollection(id, count, Gained); }});
    EventEnum::ConsumeRes.Listen({owner, [this](int id, int count) { TryRefreshCollection(id, count, Spent); }});
    EventEnum::MergeItem.Listen({owner, once(Merged)});
}

void CollectionActivityMonitor::TryRefreshCollection(int collectionType, int collection, int targetType) const {
    if (CheckOpen()) onCollection(collectionType, collection, targetType);
}

}
