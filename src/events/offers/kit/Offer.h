#pragma once
// What every offer does with a payment. A scheduled offer derives from OfferModel<Record>; one that runs by itself
// derives from this class and joins with AddOfferProduct.
//
//   std::optional<ResList> FindPack(int shopId) const override;   // looks through all rows of the sheets
//   bool PurchaseSuccess(const Config::TableShop& row) override {
//       if (row.id != CurrentPack().ShopId) return false;         // the kit then hands out the pack that was paid for
//       Storage().isBought = true;
//       Give(ContentsOf(CurrentPack()), {.landed = {this, &Model::Refresh}});
//       return true;
//   }
//
// A button calls StoreModel::Purchase. At that moment the kit notes on the device what the pack holds, so the player
// gets it even if the payment is verified days later, when the sheets that listed it are gone.
#include <optional>
#include <string>

#include "game/economy/ResData.h"
#include "platform/core/Callback.h"
#include "protocol/EventNames.h"
#include "store/model/ProductKind.h"

namespace Game {

struct OfferInfo {
    eProductType product;
    Protocol::ItemChangeReason reason = Protocol::ITEM_CHANGE_REASON_IAP;
    std::optional<Protocol::MergeEventType> mergeEvent = {};  // is reported for each merge item that is given
};

struct GiveOptions {
    std::string data1 = {};     // of the item change reason
    Callback<> landed = {};     // runs when the last reward window has closed
    Callback<> collected = {};  // runs at the tap on the collect button
};

class Offer {
public:
    virtual ~Offer() = default;
    eProductType Product() const { return terms.product; }

    // Returns what the shop row sells, or nothing if the sheets do not list it. It looks at the player's own group
    // first and then at every other row. The list is empty for a purchase that brings no goods, such as a spin.
    virtual std::optional<ResList> FindPack(int shopId) const = 0;

    // --- Called by the store

    void NotePurchaseStarted(const Config::TableShop& row);
    bool CanDeliver(const Config::TableShop& row);
    void Deliver(const Config::TableShop& row);

protected:
    explicit Offer(OfferInfo terms) : terms(terms) {}

    // Moves the offer on and gives the goods. Returns false, having changed nothing, if the row is not what the offer
    // sells now. It also runs after the offer's end, and after a restart at which the schedule no longer lists it.
    virtual bool PurchaseSuccess(const Config::TableShop& row) = 0;
    // Hands out a pack that the offer has left behind.
    virtual void GrantLate(const Config::TableShop& row, const ResList& contents);

    // Makes all rewards the player's at once, reports them, and shows them in pages of eight. Free steps use it too.
    void Give(const ResList& rewards, GiveOptions options = {}) const;

    // Names the run or the day that the offer is in. A pack that was paid for in another one, and whose contents have
    // changed since, goes to GrantLate without PurchaseSuccess being asked.
    virtual std::string CurrentRound() const { return {}; }
    // Loads the sheets if need be. Returns false while the offer cannot know its state; a payment then waits.
    virtual bool PrepareDelivery() { return true; }

private:
    const OfferInfo terms;
};

}
