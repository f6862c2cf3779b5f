#pragma once
// Joins an offer to the game: all that EventSetup does, its product kind, and the purchase test.
//
//   void AddDailyGift(Feature& feature) {
//       OfferSetup offer(feature, Gift(), {.offer = NextPack, .contents = {Sheets::path, "RewardId", "Amount"}});
//       offer.Window<UIPopupDailyGiftPackController>(UINameConst::UIPopupDailyGiftPack);
//       offer.PopUp("DailyGiftModel.CanShowUI", [] { return Gift().IsOnOffer() && PopUpDaily(key, window); });
//       offer.Entry({.key = "Dc_HomeDailyGiftPack", .view = "Prefabs/...", .open = OpenDailyGift});
//   }
#include <concepts>
#include <string_view>
#include <utility>

#include "events/kit/EventSetup.h"
#include "events/offers/kit/ScheduledOffer.h"
#include "store/model/PurchaseTrial.h"

namespace Game {

class OfferSetup : public EventSetup {
public:
    // The test of an event's life needs no steps of its own: unless `life` has an `earn`, it gets the pack of `trial`.
    OfferSetup(Feature& feature, ScheduledOffer& offer, PurchaseTrial trial, EventTrial life = {});

    // Unless the entry has its own `isShown`, the icon shows while IsOnOffer holds.
    template <std::derived_from<EventIcon> Icon = EventIcon>
    void Entry(EventEntry entry) {
        if (!entry.isShown) entry.isShown = {&offer.AsEvent(), [offer = &offer] { return offer->HasPacks(); }};
        EventSetup::Entry<Icon>(std::move(entry));
    }

    // As long as its window asks for money, it takes turns with those of other offers.
    void PopUp(std::string_view name, Query<bool> tryOpen);

private:
    ScheduledOffer& offer;
};

}
