#include "events/offers/week/UIPopupWeekreWardMainController.h"

#include <algorithm>
#include <string>

#include "common/events/EventEnum.h"
#include "events/offers/week/WeekRewardItem.h"
#include "events/offers/week/WeekRewardModel.h"
#include "game/rewards/CommonRewardManager.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"

namespace Game {

namespace {

void BuyWeek(int shopId) {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_WEEKREWARD_PURCHASE, std::to_string(shopId));
    StoreModel::Instance().Purchase(shopId);
}

}

void UIPopupWeekreWardMainController::PrivateAwake() {
    for (int day = 1; day <= Config::WeekreWardConfigManager::Days; ++day)
        rewardItems.push_back(Child(Format("Root/Middle/Main/Day{0}Button", day)).Require<WeekRewardItem>());
    BindClick("Root/Buy/BuyButton", [this] {
        if (week) BuyWeek(week->ShopId);
    });
    BindClick("Root/RenewBuy/BuyButton", [this] {
        if (week) BuyWeek(week->DiscountShopId);
    });
    EventEnum::WEEK_REWARD_PURCHASE.Listen({this, &UIPopupWeekreWardMainController::PurchaseSuccess});
    Every(this, "UpdateBuyEndTime", 1, 1, [this] { UpdateBuyEndTime(); });
}

void UIPopupWeekreWardMainController::OnOpen() {
    ShowDays();
    SetRewardsState();
    SetPrice();
    UpdateBuyEndTime();
}

int64_t UIPopupWeekreWardMainController::TimeLeft() const {
    return WeekRewardModel::Instance().GetJoinLeftTime();
}

void UIPopupWeekreWardMainController::PurchaseSuccess() {
    ShowDays();  // the purchase may have changed the group
    SetRewardsState();
    wasOnSale = false;
    UpdateBuyEndTime();
}

// --- The days

void UIPopupWeekreWardMainController::ShowDays() {
    std::vector<const WeekRewardModel::Day*> days = WeekRewardModel::Instance().GetSignDayRewards();
    days.resize(rewardItems.size());
    for (size_t i = 0; i < days.size(); ++i) rewardItems[i]->InitData(days[i], static_cast<int>(i) + 1);
}

void UIPopupWeekreWardMainController::SetRewardsState() {
    using State = WeekRewardItem::GetRewardStateEnum;
    const WeekRewardModel& model = WeekRewardModel::Instance();
    auto isDue = [&](const Ref<WeekRewardItem>& item) { return item->Day() && model.IsDue(*item->Day()); };
    const bool isSingle = std::ranges::count_if(rewardItems, isDue) < 2;
    const bool hasBegun = model.GetCurrentSignDay() > 0;

    ResList together;
    for (const Ref<WeekRewardItem>& item : rewardItems) {
        const WeekRewardModel::Day* day = item->Day();
        if (!isDue(item)) {
            item->UpdateState(hasBegun && day && model.IsClaimed(*day) ? State::GetReward : State::Normal);
        } else if (isSingle) {
            item->UpdateState(State::CanGetReward, WeekRewardItem::Shows::OwnPopUp);
        } else {
            item->UpdateState(State::CanGetReward);
            for (const ResData& reward : ResData::FromLists(day->RewardId, day->RewardNum)) together.push_back(reward);
        }
    }
    if (together.empty()) return;
    CommonRewardManager::Instance().PopCommonReward(together, Grant::AlreadyDone,
                                                    {Protocol::ITEM_CHANGE_REASON_WEEKREWARD_GET},
                                                    {this, [] { EventEnum::WEEK_REWARD_SIGN_DAY_UPDATE.Post(); }});
}

// --- The buttons

void UIPopupWeekreWardMainController::SetBuyBtnState() {
    const WeekRewardModel& model = WeekRewardModel::Instance();
    const bool isOnSale = model.IsShowBuyBtn(), isRenewable = model.IsShowReBuyBtn();
    if (wasOnSale && !isOnSale) SetRewardsState();
    wasOnSale = isOnSale;
    Child("Root/Buy").SetActive(isOnSale);
    Child("Root/RenewBuy").SetActive(isRenewable);
    Child("Root/Bought").SetActive(!isOnSale && !isRenewable);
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

void UIPopupWeekreWardMainController::UpdateBuyEndTime() {
    const WeekRewardModel& model = WeekRewardModel::Instance();
    if (model.IsShowReBuyBtn()) Child<Text>("Root/RenewBuy/TagGroup/Text").SetText(model.GetReBuyEndTime());
    Child("Root/TimeGroup").SetActive(model.GetJoinLeftTime() > 0);
    SetBuyBtnState();
    if (!model.CanShowEntrance() && !StoreModel::Instance().IsPaying()) AnimCloseWindow();
}

}
