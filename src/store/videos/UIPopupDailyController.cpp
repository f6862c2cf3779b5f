#include "store/videos/UIPopupDailyController.h"

#include "game/economy/RewardedVideos.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "liveops/groups/UserGroupManager.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/Utils.h"
#include "services/player/CoolingTimeManager.h"

namespace Game {

namespace {

constexpr std::string_view constPlaceId = ADConstDefine::RV_DAILY_BONUS;
constexpr auto GiftGroup = "Root/WindowsGroup/MiddleGroup",
               GiftWatchButton = "Root/WindowsGroup/ButtonsGroup/ReplayButton",
               GiftFreeButton = "Root/WindowsGroup/ButtonsGroup/FreeButton";

bool GiftCostsVideo() {
    return AdConfigHandle::Instance().GetDailyRewardType() == 0;
}

}

bool UIPopupDailyController::CanShowUI() {
    constexpr auto untilTomorrow = CoolingTimeManager::CDType::OtherDay;
    if (CoolingTimeManager::IsCooling(untilTomorrow, constPlaceId)) return false;
    const RewardedVideos& videos = RewardedVideos::Get();
    if (!(GiftCostsVideo() ? videos.CanPlayRV(constPlaceId) : videos.CanPlayRVFilterFill(constPlaceId))) return false;
    ShowUI();
    CoolingTimeManager::UpdateCoolTime(untilTomorrow, constPlaceId);
    return true;
}

void UIPopupDailyController::PrivateAwake() {
    BindClick(GiftWatchButton, [this] { Watch(); });
    BindClick(GiftFreeButton, [this] { TakeFree(); });
    RewardedVideos::Get().BindMonitor(Child(GiftWatchButton), constPlaceId);
    Child(GiftWatchButton).SetActive(GiftCostsVideo());
    Child(GiftFreeButton).SetActive(!GiftCostsVideo());
    ShowReward();
}

void UIPopupDailyController::ShowReward() {
    AdConfigHandle& config = AdConfigHandle::Instance();
    int group = UserGroupManager::Instance().SubUserGroup();
    const Ad::RVAd* placement = config.GetRvAd(group, constPlaceId);
    if (!placement || placement->Bonus <= 0) return;
    const auto rewards = config.GetBonus(int(placement->Bonus));
    if (rewards.empty()) return Log::Error("bonus is null {0}\t{1}", group, constPlaceId);
    freeReward = {{rewards[0].id, rewards[0].count}};
    Child(GiftGroup).Child<Image>("RewardIcon").SetSprite(UserData::GetResourceIcon(rewards[0].id));
    Child(GiftGroup).Child<Text>("Text").SetText(Utils::FormatNumber(rewards[0].count));
}

void UIPopupDailyController::Watch() {
    AnimCloseWindow();
    RewardedVideos::Get().PlayRV(constPlaceId, RewardedVideos::Payer::Placement, {});
}

void UIPopupDailyController::TakeFree() {
    const ResList rewards = std::exchange(freeReward, {});
    CloseNow();
    UserData::Reason reason = Protocol::ITEM_CHANGE_REASON_ADV;
    reason.data1 = "Free";
    reason.data2 = constPlaceId;
    if (!rewards.empty())
        CommonRewardManager::Instance().PopCommonReward(rewards, Grant::Now, reason, {}, {}, "ui_daily_bonus_title");
    RewardedVideos::Get().ADPlayRecord(constPlaceId);
}

void UIPopupDailyController::ClickUIMask() {
    if (!canClickMask) return;
    if (std::exchange(isChangePerson, true)) {
        canClickMask = false;
        return AnimCloseWindow();
    }
    Child(GiftGroup).Child("Person1").SetActive(false);
    Child(GiftGroup).Child("Person2").SetActive(true);
}

}
