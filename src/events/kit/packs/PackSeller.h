#pragma once
// What everything that sells packs does with a payment. An event derives from EventPacks or, if it is an offer, from
// OfferModel<Record>; what runs without a schedule derives from this class and joins with AddPackProduct
// (EventPacks.h).
//
// A button only calls StoreModel::Purchase. At that moment the kit notes on the device what the pack holds. So the
// player gets it, once, even if the payment is verified days later, after a restart, under another run, or when the
// sheets that listed it are gone.
#include <optional>
#include <string>

#include "game/economy/ResData.h"
#include "platform/core/Callback.h"
#include "protocol/EventNames.h"
#include "store/model/ProductKind.h"

namespace Game {

struct SaleTerms {
    eProductType product;
    Protocol::ItemChangeReason reason = Protocol::ITEM_CHANGE_REASON_IAP;
    std::optional<Protocol::MergeEventType> mergeEvent = {};  // is reported for each merge item that is given
};

struct GiveOptions {
    std::string data1 = {};     // of the item change reason
    Callback<> landed = {};     // runs when the last reward window has closed
    Callback<> collected = {};  // runs at the tap on the collect button
    // Puts a reward where the event keeps its own items and returns true; the player gets all others.
    Query<bool, const ResData&> keep = {};
};

class PackSeller {
public:
    virtual ~PackSeller() = default;
    eProductType Product() const { return terms.product; }

    // Returns what the shop row sells, or nothing if the sheets do not list it. It looks at the player's own group
    // first and then at every other row. The list is empty for a purchase that brings no goods, such as a spin.
    virtual std::optional<ResList> FindPack(int shopId) const = 0;
    // The same together with what the player may take for nothing afterwards. GrantPack gets this.
    virtual std::optional<ResList> FindPackAndGifts(int shopId) const { return FindPack(shopId); }

    // --- Called by the store

    void NotePurchaseStarted(const Config::TableShop& row);
    virtual bool CanDeliver(const Config::TableShop& row);
    void Deliver(const Config::TableShop& row);

protected:
    explicit PackSeller(SaleTerms terms) : terms(terms) {}

    // For what sells one pack after another: moves on and gives the goods. Returns false, having changed nothing, if
    // the row is not what is on sale now. It also runs after the end, and after a restart at which the schedule no
    // longer lists the event.
    virtual bool PurchaseSuccess(const Config::TableShop& /*row*/) { return false; }
    // Hands out a pack that PurchaseSuccess did not take: each one that is always on sale, and what an offer has left
    // behind. `contents` is what was paid for, whatever the sheets say now. Override it to pass options to Give, or for
    // a purchase that brings something else.
    virtual void GrantPack(const Config::TableShop& row, const ResList& contents);

    // Makes all rewards the player's at once, reports them, and shows them in pages of eight. Free steps use it too.
    void Give(const ResList& rewards, GiveOptions options = {}) const;

    // Names the run or the day of the sale. A pack that was paid for in another one goes to GrantPack without
    // PurchaseSuccess being asked, so that it does not use up what is on sale now.
    virtual std::string CurrentRound() const { return {}; }
    // Returns the round in which the player last went to pay for that row, or nothing if this device does not know.
    static std::string PromisedRound(int shopId);
    // Return true if PurchaseSuccess itself finds the round in which an unchanged pack was paid for.
    virtual bool FindsItsRound() const { return false; }
    // Loads the sheets if need be. Returns false while the seller cannot know its state; a payment then waits.
    virtual bool PrepareDelivery() { return true; }

private:
    const SaleTerms terms;
};

}
