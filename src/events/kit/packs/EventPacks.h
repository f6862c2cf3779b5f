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
#include "store/packs/PackSeller.h"

namespace Game {

class EventPacks : public PackSeller {
public:
    TimedEvent& AsEvent() const { return event; }
    virtual std::vector<Deal> Packs() const { return {}; }  // all that its sheet lists, in the order of its window
    std::optional<Deal> FindDeal(int shopId) const override;

protected:
    EventPacks(TimedEvent& event, SaleTerms terms) : PackSeller(terms), event(event) {}

    // The same as Give, for an event that has places of its own: `keep` puts a reward there and returns true, and the
    // player gets all others.
    void GiveOrKeep(const ResList& rewards, const Query<bool, const ResData&>& keep, GiveOptions options = {}) const;

    std::string CurrentRound() const override;
    bool PrepareDelivery(int shopId) override;

private:
    TimedEvent& event;
};

// The same as AddPackProduct. Unless the trial has an `offer`, the purchase test buys the first of its Packs.
void AddPacks(Feature& feature, EventPacks& packs, PurchaseTrial trial = {});

}
