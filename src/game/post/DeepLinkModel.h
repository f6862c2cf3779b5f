#pragma once
// Redeems the coupons that links bring: orchard://open?route=coupon&couponId=HARVEST. A code waits in the preferences
// for a player in the game, and then in their save until the server has accepted it or refused it for good. So a claim
// whose answer was lost is repeated, for the same player. The rewards are paid as the answer arrives; CouponList holds
// what the player has not been shown yet. A coupon that brings nothing is in it too, with the reason and no rewards.
#include <deque>
#include <set>
#include <string>

#include "framework/Game.h"
#include "framework/Presence.h"
#include "game/economy/ResData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/core/Callback.h"
#include "platform/data/OrderedMap.h"
#include "platform/time/Timers.h"

namespace Protocol {
class Coupon;
enum ErrorCode : int;
}
namespace Sdk {
struct DeepLinkEvent;
}

namespace Game {

struct CouponData {
    std::string title, desc;
    OrderedMap<int, int> Items;                    // amounts by resource or item id
    CurrencyGroupManager::Expected expected = {};  // until the player has collected them

    ResList Rewards() const;
};

class DeepLinkModel : public Singleton<DeepLinkModel> {
public:
    // Every link overwrites the saved query, so the waiting codes have a key of their own, with one on each line.
    static constexpr const char *QueryKey = "DeepLinkRawQueryString", *CodesKey = "DeepLinkCouponId";

    void OnWorking(const Sdk::DeepLinkEvent& deepLinkEvent);
    void TryClaimCoupon();  // does nothing without a code or a player whose save may be paid into
    bool GiveCoupon();      // takes the first coupon off the list; returns false if there is none

    OfPlayer<std::deque<CouponData>> CouponList;
    CallbackList<> couponAnswered;  // the list has grown

private:
    static void TakeWaitingCodes();
    void Claim(const std::string& code);
    void OnRefused(const std::string& code, Protocol::ErrorCode error);
    void TryAgainLater();
    void Pay(const std::string& code, const Protocol::Coupon& coupon);
    void Show(CouponData coupon);

    OfPlayer<std::set<std::string>> codesInFlight;
    TimerHandle nextTry;
};

}
