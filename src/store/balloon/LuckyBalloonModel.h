#pragma once
// The rules of the stray balloon that rises over the merge screen. It carries an item that helps with an open order,
// for some videos or a few gems, and now and then a pack for money. An offer that takes several videos is saved after
// the first and waits a short while for the others.
#include <cstdint>
#include <optional>

#include "framework/Singleton.h"
#include "platform/data/OrderedMap.h"
#include "store/packs/PackSeller.h"

namespace Sdk {
class StorageBalloon;
class StorageLuckBallRecord;
}

namespace Game {

namespace Ad {
struct BalloonPack;
struct ConsumeExtend;
}

// What one balloon carries.
struct BalloonOffer {
    ResList rewards;
    const Ad::BalloonPack* pack = nullptr;  // set if it is sold for money

    static BalloonOffer OfPack(const Ad::BalloonPack& pack);
    bool IsPack(int packId) const;
    int VideosNeeded() const;
};

class LuckyBalloonModel : public PackSeller, public Singleton<LuckyBalloonModel> {
public:
    LuckyBalloonModel();

    using ItemCounts = OrderedMap<int, int>;  // by item id

    static StorageBalloon& Storage();
    static StorageLuckBallRecord& StorageLuckBall();

    // ---- Sending a balloon

    static bool CanShowUI();            // starts the cool-down when it returns true
    static bool IsFailedWithinLimit();  // the day's offers are used up, or a bubble rules the balloon out
    // Chooses the load and counts the balloon. Returns nothing if no item fits or too few videos are left today.
    static std::optional<BalloonOffer> Launch();

    static std::optional<ResData> Plan_S();                        // a hard item that an order wants
    static std::optional<ResData> Plan_A(const ItemCounts& held);  // an item that completes a pair
    static std::optional<ResData> Plan_C(const ItemCounts& held);  // some cheap items of a wanted line

    // ---- Taking it for videos or gems

    // Counts a video. Returns true, and has granted the rewards, if it was the last one needed.
    static bool AddWatchRvCount(const BalloonOffer& offer);
    static const Ad::ConsumeExtend* GemAlternative();  // null without one
    // Returns false and changes nothing if the player has too few gems.
    static bool BuyWithGems(const BalloonOffer& offer, const Ad::ConsumeExtend& price);

    // ---- The offer that waits for more videos

    static bool HasUnfinishedOffer();
    static int64_t UnfinishedTimeLeft();  // milliseconds
    static BalloonOffer UnfinishedOffer();
    static void DropUnfinishedOffer();

    // ---- Packs

    void Purchase(const Ad::BalloonPack& pack);
    std::optional<Deal> FindDeal(int shopId) const override;

private:
    std::string CurrentRound() const override;
    bool PurchaseSuccess(const Deal& deal) override;
    void GrantPack(const Deal& deal) override;
    static void AddReward(const BalloonOffer& offer);
};

}
