#include "events/offers/kit/OfferSetup.h"

#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"

namespace Game {

namespace {

EventTrial WithPurchaseAsEarning(EventTrial life, ScheduledOffer& offer, const PurchaseTrial& trial) {
    auto buy = [&offer, findSale = trial.offer] {
        TrialSale sale = findSale();
        const Config::TableShop* row = Config::GlobalConfigManager::GetTableShopByID(sale.shopId);
        if (!row) return ResList();
        offer.NotePurchaseStarted(*row);
        offer.Deliver(*row);
        return sale.goods;
    };
    if (!life.earn) life.earn = {&offer.AsEvent(), buy};
    return life;
}

}

// An offer lives as long as the registry: both end with the run of the program.
void AddOfferProduct(Feature& feature, Offer& offer, PurchaseTrial trial) {
    using Row = Config::TableShop;
    feature.Add(ProductKind{.type = offer.Product(),
                            .grant = Unowned([&offer](const Row& row) { offer.Deliver(row); }),
                            .canGrant = Unowned([&offer](const Row& row) { return offer.CanDeliver(row); }),
                            .started = Unowned([&offer](const Row& row) { offer.NotePurchaseStarted(row); })});
    trial.type = offer.Product();
    feature.Add(std::move(trial));
}

OfferSetup::OfferSetup(Feature& feature, ScheduledOffer& offer, PurchaseTrial trial, EventTrial life)
    : EventSetup(feature, offer.AsEvent(), WithPurchaseAsEarning(std::move(life), offer, trial)), offer(offer) {
    trial.event = offer.AsEvent().Info().key;
    AddOfferProduct(feature, offer, std::move(trial));
}

}
