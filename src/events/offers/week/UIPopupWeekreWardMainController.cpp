#include "events/offers/week/UIPopupWeekreWardMainController.h"

#include <string>

#include "events/offers/OfferEvents.h"
#include "events/offers/week/WeekRewardItem.h"
#include "events/offers/week/WeekRewardModel.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"
#include "ui/widgets/Countdown.h"

namespace Game {

namespace {

void BuyWeek(const WeekRewardModel::Week& week, int shopId) {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_WEEKREWARD_PURCHASE, std::to_string(shopId));
    WeekRewardModel::Instance().Sell({.shopId = shopId, .pack = week.Id});
}

}

void UIPopupWeekreWardMainController::PrivateAwake() {
    for (int day = 1; day <= Config::WeekreWardConfigManager::Days; ++day)
        rewardItems.push_back(Child(Format("Root/Middle/Main/Day{0}Button", day)).Require<WeekRewardItem>());
    BindClick("Root/Buy/BuyButton", [this] {
        if (week) BuyWeek(*week, week->ShopId);
    });
    BindClick("Root/RenewBuy/BuyButton", [this] {
        if (week) BuyWeek(*week, week->DiscountShopId);
    });
    EventEnum::WEEK_REWARD_PURCHASE.Listen({this, &UIPopupWeekreWardMainController::ShowWeek});
    Child("Root/RenewBuy/TagGroup").Require<Countdown>()->Run({this, [this] { return TimeLeft(); }}, {});
    Every(this, "UpdateBuyEndTime", 1, 1, [this] { UpdateBuyEndTime(); });
}

void UIPopupWeekreWardMainController::OnOpen() {
    ShowWeek();
}

int64_t UIPopupWeekreWardMainController::TimeLeft() const {
    return WeekRewardModel::Instance().GetJoinLeftTime();
}

void UIPopupWeekreWardMainController::ShowWeek() {
    ShowDays();
    SetRewardsState();
    SetPrice();
    SetBuyBtnState();
}

void UIPopupWeekreWardMainController::UpdateBuyEndTime() {
    const WeekRewardModel& model = WeekRewardModel::Instance();
    if (!model.CanShowEntrance() && !StoreModel::Instance().IsPaying()) return AnimCloseWindow();
    // A day has come, the week has ended, or another run has brought its own rows.
    if (shownSignDay != model.GetCurrentSignDay() || week != model.GetCurrentWeekRewarConfig()) return ShowWeek();
    SetBuyBtnState();
}

// --- The days

void UIPopupWeekreWardMainController::ShowDays() {
    std::vector<const WeekRewardModel::Day*> days = WeekRewardModel::Instance().GetSignDayRewards();
    days.resize(rewardItems.size());
    for (size_t i = 0; i < days.size(); ++i) rewardItems[i]->InitData(days[i], static_cast<int>(i) + 1);
}

void UIPopupWeekreWardMainController::SetRewardsState() {
    using State = WeekRewardItem::GetRewardStateEnum;
    WeekRewardModel& model = WeekRewardModel::Instance();
    // When all days are past and another week is for sale, the loaves show what that one brings.
    const bool showsTicks = model.GetCurrentSignDay() > 0 || (TimeLeft() > 0 && !model.IsShowReBuyBtn());

    PaidPrize prize({}, {Protocol::ITEM_CHANGE_REASON_WEEKREWARD_GET});
    for (const Ref<WeekRewardItem>& item : rewardItems) {
        const WeekRewardModel::Day* day = item->Day();
        if (day && model.IsDue(*day)) {
            prize.Add(model.ClaimDay(*day));
            item->UpdateState(State::CanGetReward);
        } else {
            item->UpdateState(showsTicks && day && model.IsClaimed(*day) ? State::GetReward : State::Normal);
        }
    }
    shownSignDay = model.GetCurrentSignDay();  // claiming the last days may have changed it
    prize.Show({this, [] { EventEnum::WEEK_REWARD_SIGN_DAY_UPDATE.Post(); }});
}

// --- The buttons

void UIPopupWeekreWardMainController::SetBuyBtnState() {
    const WeekRewardModel& model = WeekRewardModel::Instance();
    const bool isOnSale = model.IsShowBuyBtn(), isRenewable = model.IsShowReBuyBtn();
    const bool hasDaysLeft = model.Storage().getRewards.Count() < rewardItems.size();
    Child("Root/TimeGroup").SetActive(TimeLeft() > 0);
    Child("Root/Buy").SetActive(isOnSale);
    Child("Root/RenewBuy").SetActive(isRenewable);
    Child("Root/Bought").SetActive(!isOnSale && !isRenewable && hasDaysLeft);
    Child("Root/LastLoaf").SetActive(!isOnSale && !isRenewable && !hasDaysLeft);
}

void UIPopupWeekreWardMainController::SetPrice() {
    week = WeekRewardModel::Instance().GetCurrentWeekRewarConfig();
    if (!week) return;
    const StoreModel& store = StoreModel::Instance();
    Child<Text>("Root/Buy/BuyButton/Text").SetText(store.GetPrice(week->ShopId));
    Child<Text>("Root/Buy/TagGroup/Image/Text").SetText(week->Discount);
    Child<Text>("Root/RenewBuy/BuyButton/Price/Text").SetText(store.GetPrice(week->ShopId));
    Child<Text>("Root/RenewBuy/BuyButton/Text").SetText(store.GetPrice(week->DiscountShopId));
}

}
