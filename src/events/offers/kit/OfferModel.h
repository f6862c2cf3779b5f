#pragma once
// The base of an offer that the server schedules: an event (EventModel.h) that sells (EventPacks.h). "Adding an offer"
// in docs/adding-an-event.md walks through one.
//
//   class DailyGiftModel : public OfferModel<StorageDailyGift>, public OneActivity<DailyGiftModel> {
//   public:
//       DailyGiftModel() : OfferModel({.key = "daily_gift", .type = "OPS_EVENT_TYPE_DAILY_GIFT", .unlock = ...,
//                                      .loadSheets = LoadSheets<DailyGiftConfigManager>},
//                                     {.product = eProductType::DailyGift, .reason = ..., .mergeEvent = ...},
//                                     &StorageHome::dailyGift) {}
//       bool HasPacks() const override;
//       std::optional<Deal> FindDeal(int shopId) const override;
//       bool PurchaseSuccess(const Deal& deal) override;
//   };
//
// Rows of a sheet never move or die, so a window may keep pointers to them while a new run loads other sheets.
#include <concepts>
#include <utility>

#include "events/kit/model/EventModel.h"
#include "events/offers/kit/ScheduledOffer.h"

namespace Game {

template <class Record, std::derived_from<ScheduledOffer> Rules = ScheduledOffer>
class OfferModel : public EventModel<Record>, public Rules {
protected:
    // `place` is the member of StorageHome that holds the record, or the dictionary of records.
    template <class Place>
    OfferModel(EventInfo event, SaleTerms terms, Place place)
        : EventModel<Record>(Rules::AsOffer(std::move(event), terms), place), Rules(*this, terms) {}

    // Whatever an offer still owes at its end.
    bool IsPaidFor(const Record&) const override { return true; }
};

}
