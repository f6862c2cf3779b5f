#include "events/offers/week/WeekRewardItem.h"

#include <string>

#include "events/offers/OfferEvents.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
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

void WeekRewardItem::UpdateState(GetRewardStateEnum next) {
    state = next;
    Child("ComingRewardGroup")
        .SetActive(state == GetRewardStateEnum::CanGetReward || state == GetRewardStateEnum::ComingReward);
    Child("FinishGroup").SetActive(state == GetRewardStateEnum::GetReward);
    if (config)
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_WEEKREWARD_SIGNIN, std::to_string(config->Id));
}

// The rewards that were claimed have been shown.
void WeekRewardItem::UpdateSignDay() {
    if (state == GetRewardStateEnum::CanGetReward) UpdateState(GetRewardStateEnum::GetReward);
}

}
