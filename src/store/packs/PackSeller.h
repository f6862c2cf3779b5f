#pragma once
// What everything that sells packs does with a payment. An event derives from EventPacks or, if it is an offer, from
// OfferModel<Record>; what runs without a schedule derives from this class and joins with AddPackProduct.
//
// A window keeps the Deal that it shows, and its button calls Sell with it. At that moment it notes on the device
// who pays for what. So the player gets it, once, even if the payment is verified days later, after a restart, under
// another run, or when the sheets that listed it are gone.
#include <optional>
#include <string>

#include "platform/core/Callback.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/ItemChangeReasonArgs.h"
#include "store/model/ProductKind.h"
#include "store/model/PurchaseTrial.h"
#include "store/packs/Deal.h"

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
};

class PackSeller {
public:
    virtual ~PackSeller() = default;
    eProductType Product() const { return terms.product; }

    // Returns what the shop row sells, or nothing if the sheets do not list it. It looks at what is on sale for the
    // player first and then at every other row. The goods are empty for a purchase that brings none, such as a spin.
    virtual std::optional<Deal> FindDeal(int shopId) const = 0;
    std::optional<ResList> FindPack(int shopId) const;  // its goods

    // Asks the player to pay for what a window shows.
    void Sell(const Deal& deal, const std::string& source = {});

    // --- Called by the store

    void NotePurchaseStarted(const Config::TableShop& row);
    virtual bool CanDeliver(const Config::TableShop& row);
    void Deliver(const Config::TableShop& row);
    std::optional<Deal> FindSold(int shopId) const;  // the noted deal, or else what the row sells now

protected:
    explicit PackSeller(SaleTerms terms) : terms(terms) {}

    // For what sells one pack after another: moves on and gives the goods of the deal. Returns false, having changed
    // nothing, if that is not what is on sale. It is asked only about the player's own payments for the current round,
    // but also after the end, and after a restart at which the schedule no longer lists the event.
    virtual bool PurchaseSuccess(const Deal&) { return false; }
    // Hands out a deal that PurchaseSuccess did not take: each pack that is always on sale, and what belongs to another
    // round or was begun by another player. It must leave the offer of now as it is. Override it to pass options to
    // Give, or for a purchase that brings something else.
    virtual void GrantPack(const Deal& deal);

    // Makes all rewards the player's at once, reports them, and shows them in pages of eight. Free steps use it too.
    // Nothing turns into something else: what has no use now waits for the event that has one.
    void Give(const ResList& rewards, GiveOptions options = {}) const;
    // Reports them, and returns the reason with which they are granted.
    ItemChangeReasonArgs ReportGoods(const ResList& rewards, const std::string& data1) const;

    // Names the run or the day of the sale.
    virtual std::string CurrentRound() const { return {}; }
    // Returns what a player last went to pay for under that row, or nothing if this device does not know. A payment
    // that the store calls cancelled may still come; one that was begun on another device has nothing to do with the
    // note.
    static std::optional<Deal> NotedDeal(int shopId);
    // Loads the sheets if need be. Returns false while the seller cannot know its state; a payment then waits.
    virtual bool PrepareDelivery(int /*shopId*/) { return true; }

private:
    const SaleTerms terms;
    std::optional<Deal> selling;  // while the store begins the purchase
};

// Registers the product kind of anything that sells packs, and how the purchase test buys them: unless the trial has an
// `offer`, it takes the first shop row of that kind. The seller must live as long as the run of the program.
void AddPackProduct(Feature& feature, PackSeller& seller, PurchaseTrial trial);

}
