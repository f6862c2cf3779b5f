#include "events/offers/kit/OfferSetup.h"

#include <algorithm>
#include <iterator>

#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

namespace {

EventTrial WithPurchaseAsEarning(EventTrial life, ScheduledOffer& offer, const PurchaseTrial& trial) {
    auto buy = [&offer, findSale = trial.offer] {
        TrialSale sale = findSale();
        const Config::TableShop* row = Config::GlobalConfigManager::GetTableShopByID(sale.shopId);
        if (!row) return ResList();
        offer.NotePurchaseStarted(*row);
        offer.Deliver(*row);
        std::ranges::copy(sale.freeGoods, std::back_inserter(sale.goods));
        return sale.goods;
    };
    if (!life.earn) life.earn = {&offer.AsEvent(), buy};
    return life;
}

}

OfferSetup::OfferSetup(Feature& feature, ScheduledOffer& offer, PurchaseTrial trial, EventTrial life)
    : EventSetup(feature, offer.AsEvent(), WithPurchaseAsEarning(std::move(life), offer, trial)), offer(offer) {
    AddPacks(feature, offer, std::move(trial));
}

void OfferSetup::PopUp(std::string_view name, Query<bool> tryOpen) {
    EventSetup::PopUp(AutoPopUp{.name = name,
                                .popAction = std::move(tryOpen),
                                .sells = {&offer.AsEvent(), [&offer = offer] { return offer.AsksForMoney(); }}});
}

}
