#include "events/offers/week/WeekRewardBadge.h"

#include "common/events/EventEnum.h"
#include "events/offers/OfferEvents.h"
#include "game/merge/model/MergeManager.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizeText.h"

namespace Game {

namespace {

using CardState = WeekRewardModel::OrderStateEnum;

CardState StateOfCard(const StorageOrderItem& order) {
    const WeekRewardModel& model = WeekRewardModel::Instance();
    bool isOfWeek = SlotOf(order) == SlotType::WeekReward && model.CanShowEntrance();
    return isOfWeek ? model.GetOrderStateEnum() : CardState::None;
}

}

void WeekRewardBadge::OnCreate() {
    GetNode().SetName("WeekreWard");
    Child<Button>("WeekreWardGroup/UnlockButton").clicked.Add([] { WeekRewardModel::Instance().OpenMainPopup(); });
    Child("WeekreWardGroup/UnlockButton/Face/Text").Require<LocalizeText>()->SetTerm("bread_week_unlock");
    Child("WeekreWardGroup/Countdown/Text").Require<LocalizeText>()->SetTerm("bread_week_next_order");
    EventEnum::WEEK_REWARD_PURCHASE.Listen({this, [this] { InitAgain(); }});
}

void WeekRewardBadge::Init(const StorageOrderItem& order) {
    shown = StateOfCard(order);
    const bool isCovered = shown == CardState::Unlocked || shown == CardState::CDTime;
    GetNode().SetActive(shown != CardState::None);
    Child("WeekreWardGroup").SetActive(isCovered);
    Child("WeekreWardGroup/UnlockButton").SetActive(shown == CardState::Unlocked);
    Child("WeekreWardGroup/Countdown").SetActive(shown == CardState::CDTime);
    Card().Child("Root/RewardList").SetActive(!isCovered);
    Card().Child("Root/Button/Root").SetActive(!isCovered);
    Card().Child("Root/StartGroup").SetActive(shown != CardState::Unlocked);
    if (isCovered) Card().Child("Root/TimeGroup").SetActive(false);
    ShowTimes();
}

void WeekRewardBadge::Refresh(const StorageOrderItem& order) {
    WeekRewardModel::Instance().TimeCheckRemoveOrder();
    if (StateOfCard(order) == shown) return ShowTimes();
    Init(order);
    Card().RefreshView(BaseOrderArea::AnyItem, BaseOrderArea::Recount::AfterChange);
    EventEnum::ORDER_REFRESH.Post(MergeBoardEnum::Main);  // the board ticks only what can be served
}

void WeekRewardBadge::ShowTimes() {
    const WeekRewardModel& model = WeekRewardModel::Instance();
    if (shown == CardState::Normal) Card().ShowCountdown(model.GetJoinLeftTime());
    if (shown == CardState::CDTime)
        Child<Text>("WeekreWardGroup/Countdown/TimeGroup/TimeText").SetText(model.GetCountDownTimeString());
}

}
