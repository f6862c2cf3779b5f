#include "store/videos/DailyBonusModel.h"

#include "common/events/EventEnum.h"
#include "common/time/Calendar.h"
#include "store/model/ShopShorthands.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

int BonusDayNumber() {
    return CommonUtils::GetDayBySeconds(CommonUtils::GetTimeStamp() / 1000);
}

}

int DailyBonusModel::CheckConsecutiveLoginDays() {
    StorageHome& home = SavedHome();
    int daysAway = BonusDayNumber() - home.lastLoginDay;
    home.lastLoginDay = BonusDayNumber();
    if (daysAway == 1) ++home.consecutiveLoginDays;
    if (daysAway > 1) home.consecutiveLoginDays = 1;
    return home.consecutiveLoginDays;
}

DailyBonusModel::BonusState DailyBonusModel::GetDailyBonusState(int day) {
    int cycleDay = (CheckConsecutiveLoginDays() + DailyDays - 1) % DailyDays + 1;
    bool isUnclaimed = SavedHome().lastClaimDailyBonusDay != BonusDayNumber();
    if (isUnclaimed) return day == cycleDay ? BonusState::CanClaim : BonusState::NotCanClaim;
    return day == cycleDay % DailyDays + 1 ? BonusState::NextDayCanClaim : BonusState::NotCanClaim;
}

bool DailyBonusModel::CheckIsHaveCanClaim() {
    for (int day = 1; day <= DailyDays; ++day)
        if (GetDailyBonusState(day) == BonusState::CanClaim) return true;
    return false;
}

bool DailyBonusModel::ClaimBonus(int day) {
    if (day < 1 || day > DailyDays || GetDailyBonusState(day) != BonusState::CanClaim) return false;
    EventEnum::UpdateDailyBonus.Post();
    SavedHome().lastClaimDailyBonusDay = BonusDayNumber();
    return true;
}

bool DailyBonusModel::IsDailyBonusPopingUp() const {
    return UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupDailyBouns) != nullptr;
}

}
