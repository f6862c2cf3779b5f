#pragma once
#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/time/Timers.h"

namespace Game {

// Tells the player about redeemed coupons, which are paid already: first the coupon's words, then its rewards. It waits
// until the player is at home or on the board with nothing in the way.
class CouponPresenter : public Singleton<CouponPresenter> {
public:
    static bool IsPlaying();  // at home or on the board
    void ShowWhenFree();

private:
    TimerHandle nextTry;
};

}
