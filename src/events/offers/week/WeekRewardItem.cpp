#include "events/offers/week/WeekRewardItem.h"

#include <string>

#include "events/offers/OfferEvents.h"
#include "events/offers/week/WeekRewardModel.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void WeekRewardItem::OnCreate() {
    EventEnum::WEEK_REWARD_SIGN_DAY_UPDATE.Listen({this, &WeekRewardItem::UpdateSignDay});
}

void WeekRewardItem::InitData(const Config::WeekRewardRewardConfig* day, int number) {
    config = day;
    Child<Text>("Label/Text").SetText(Localized("bread_week_day", number));
    Child<RewardRow>("RewardGroup")
        .Show(day ? ResData::FromLists(day->RewardId, day->RewardNum) : ResList(),
              {.info = PrizeInfo::Source, .isForSale = true});
}

void WeekRewardItem::UpdateState(GetRewardStateEnum next, Shows shows) {
    ShowState(next);
    if (!config) return;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_WEEKREWARD_SIGNIN, std::to_string(config->Id));
    if (state == GetRewardStateEnum::CanGetReward) GetReward(shows);
}

void WeekRewardItem::GetReward(Shows shows) {
    ResList rewards = WeekRewardModel::Instance().ClaimDay(*config);
    if (shows == Shows::Nothing || rewards.empty()) return;
    CommonRewardManager::Instance().PopCommonReward(rewards, Grant::Arrived,
                                                    {Protocol::ITEM_CHANGE_REASON_WEEKREWARD_GET},
                                                    {this, [this] { UpdateState(GetRewardStateEnum::GetReward); }});
}

// Several days were claimed together, and their rewards have been shown.
void WeekRewardItem::UpdateSignDay() {
    if (state == GetRewardStateEnum::CanGetReward) ShowState(GetRewardStateEnum::GetReward);
}

void WeekRewardItem::ShowState(GetRewardStateEnum next) {
    state = next;
    Child("ComingRewardGroup")
        .SetActive(state == GetRewardStateEnum::CanGetReward || state == GetRewardStateEnum::ComingReward);
    Child("FinishGroup").SetActive(state == GetRewardStateEnum::GetReward);
}

}
