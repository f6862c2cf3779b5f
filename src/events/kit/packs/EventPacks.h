#pragma once
// The packs of an event that sells them beside its play, such as a board, a hunt or a pass:
//
//   class TreasureHuntModel : public EventModel<StorageTreasureHunt>, public OneActivity<TreasureHuntModel>,
//                             public EventPacks {
//       TreasureHuntModel() : EventModel({...}), EventPacks(*this, {.product = eProductType::TreasureHuntGift}) {}
//       std::vector<Deal> Packs() const override {
//           return PackRows::All(Sheets().Packages, &Package::ShopId, &Package::RewardId, &Package::Count);
//       }
//   };
//
//   AddPacks(feature, Hunt(), {.contents = {Sheets::path, "RewardId", "Count"}});      // beside its EventSetup
//
// PackWindow.h shows them.
#include <string>
#include <vector>

#include "events/kit/model/TimedEvent.h"
#include "events/kit/packs/PackSeller.h"
#include "store/model/PurchaseTrial.h"

namespace Game {

class EventPacks : public PackSeller {
public:
    TimedEvent& AsEvent() const { return event; }
    virtual std::vector<Deal> Packs() const { return {}; }  // all that its sheet lists, in the order of its window
    std::optional<Deal> FindDeal(int shopId) const override;

protected:
    EventPacks(TimedEvent& event, SaleTerms terms) : PackSeller(terms), event(event) {}

    std::string CurrentRound() const override { return event.RunOfRecord(); }
    bool PrepareDelivery() override;

private:
    TimedEvent& event;
};

// Registers the product kind of anything that sells packs, and how the purchase test buys them. The seller must live as
// long as the run of the program.
void AddPackProduct(Feature& feature, PackSeller& seller, PurchaseTrial trial);

// The same for an event. Unless the trial has an `offer`, the purchase test buys the first of its Packs.
void AddPacks(Feature& feature, EventPacks& packs, PurchaseTrial trial = {});

}
