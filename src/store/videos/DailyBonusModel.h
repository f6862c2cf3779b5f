#pragma once
// A cycle of seven login days, by the UTC day. The feature is switched off: nothing offers its window, and a claim only
// records the day.
#include "framework/Game.h"
#include "framework/Manager.h"

namespace Game {

class DailyBonusModel : public Manager<DailyBonusModel> {
public:
    static constexpr int DailyDays = 7;
    enum class BonusState : int { NotCanClaim, CanClaim, NextDayCanClaim, Claimed };

    int CheckConsecutiveLoginDays();         // moves the streak on the first call of a day, and returns it
    BonusState GetDailyBonusState(int day);  // 1 to 7
    bool CheckIsHaveCanClaim();
    bool ClaimBonus(int day);

    bool IsOpen() const { return false; }
    bool ShouldShowDailyBonusIcon() const { return false; }
    bool IsDailyBonusPopingUp() const;
};

}
