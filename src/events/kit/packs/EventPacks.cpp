#include "events/kit/packs/EventPacks.h"

#include <utility>

#include "config/global/ShopTables.h"
#include "events/kit/packs/PackRows.h"
#include "framework/Feature.h"
#include "liveops/schedule/ActivityManager.h"

namespace Game {

namespace {

TrialSale FirstPackOf(const EventPacks& packs) {
    const std::vector<Deal> all = packs.Packs();
    return all.empty() ? TrialSale() : TrialSale{all.front().shopId, all.front().goods};
}

// Points of an event and the like have no picture outside its windows.
ResList GoodsWithPicture(const PackSeller& seller, int shopId) {
    ResList goods = seller.FindSold(shopId).value_or(Deal()).goods;
    std::erase_if(goods, [](const ResData& good) { return !PackRows::AreContents({good.id}, {good.count}); });
    return goods;
}

}

std::optional<Deal> EventPacks::FindDeal(int shopId) const {
    for (const Deal& deal : Packs())
        if (deal.shopId == shopId) return deal;
    return {};
}

// After a restart the store can be quicker than the schedule. Without its run, the event would not know what it owes.
bool EventPacks::PrepareDelivery() {
    event.RequireSheets();
    return ActivityManager::Instance().HasSchedule();
}

void AddPackProduct(Feature& feature, PackSeller& seller, PurchaseTrial trial) {
    using Row = Config::TableShop;
    feature.Add(ProductKind{.type = seller.Product(),
                            .grant = Unowned([&seller](const Row& row) { seller.Deliver(row); }),
                            .canGrant = Unowned([&seller](const Row& row) { return seller.CanDeliver(row); }),
                            .started = Unowned([&seller](const Row& row) { seller.NotePurchaseStarted(row); }),
                            .goods = Unowned([&seller](const Row& row) { return GoodsWithPicture(seller, row.id); })});
    trial.type = seller.Product();
    feature.Add(std::move(trial));
}

void AddPacks(Feature& feature, EventPacks& packs, PurchaseTrial trial) {
    if (!trial.offer) trial.offer = {&packs.AsEvent(), [&packs] { return FirstPackOf(packs); }};
    trial.event = packs.AsEvent().Info().key;
    AddPackProduct(feature, packs, std::move(trial));
}

}
