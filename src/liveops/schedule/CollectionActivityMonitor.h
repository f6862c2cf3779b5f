#pragma once
// Tells an event what the player collects in ordinary play, while the event's gate is open. It keeps no count.
//
//   CollectionActivityMonitor monitor{{this, &OrderRacingModel::CanShowEntrance}, {this,
//   &OrderRacingModel::OnCollect}}; monitor.RegisterCollectionEvent();
#include <memory>

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Game {

class CollectionActivityMonitor {
public:
    // What was collected: one of these, or the id of a resource.
    enum CollectionType { BubbleBroken = -1, FlashSaleRefreshed = -2, OrderCompleted = -4, Merged = -5, Coins = 102 };
    enum TargetType { Gained = 0, Spent = 1, Done = 2 };
    using CollectionCheck = Query<bool>;
    using OnCollection = Callback<int /*collectionType*/, int /*amount*/, int /*targetType*/>;

    // Either may be empty. Without a gate, everything is reported.
    CollectionActivityMonitor(CollectionCheck collectionCheck, OnCollection onCollection)
        : isOpen(std::move(collectionCheck)), onCollection(std::move(onCollection)) {}
    CollectionActivityMonitor(const CollectionActivityMonitor&) = delete;
    static CollectionActivityMonitor Create(CollectionCheck collectionCheck, OnCollection onCollection) {
        return {std::move(collectionCheck), std::move(onCollection)};
    }

    void RegisterCollectionEvent();  // does nothing the second time
    void UnregisterCollectionEvent() { registration.reset(); }
    bool CheckOpen() const { return !isOpen || isOpen(); }
    void TryRefreshCollection(int collectionType, int collection, int targetType) const;

private:
    struct Registration : Object {};  // owns the listeners, which fall silent with it

    CollectionCheck isOpen;
    OnCollection onCollection;
    std::unique_ptr<Registration> registration;
};

}
