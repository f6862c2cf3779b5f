#include "home/popups/OpinionWindows.h"

#include "config/global/GlobalConfigManager.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "platform/device/DeviceSystem.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Profile.h"
#include "services/analytics/GameBIManager.h"
#include "services/player/CoolingTimeManager.h"
#include "services/player/StoreReview.h"
#include "ui/windows/UINameConst.h"

namespace Game {
namespace {

constexpr auto OncePerDay = CoolingTimeManager::CDType::OtherDay;

ResList LikeReward() {
    return ResData::ParseList(Config::GlobalConfigManager::GetGlobal_Config_Number_Value("LikeUs_reward"));
}

void EndRating(UIPopupRateUsController& window, Protocol::GameEventType answer) {
    SavedHome().rateUsFinish = true;
    GameBIManager::Instance().SendGameEvent(answer);
    window.AnimCloseWindow();
}

}

// --- Rate us ---------------------------------------------------------------------------------------------------------

bool UIPopupRateUsController::CanShowUI() {
    if (!FunctionUnlock::IsOpen(FuncUnlockType::RateUs) || SavedHome().rateUsFinish) return false;
    if (CoolingTimeManager::IsCooling(OncePerDay, coolTimeKey)) return false;
    PopUpRateUs({});
    return true;
}

void UIPopupRateUsController::PopUpRateUs(Callback<> onClose) {
    CoolingTimeManager::UpdateCoolTime(OncePerDay, coolTimeKey);
    if (auto* window = UIManager::Open<UIPopupRateUsController>()) window->OnClose = std::move(onClose);
    SavedHome().rateUsData->lastPopUpTime = CommonUtils::GetTimeStamp();
}

void UIPopupRateUsController::PrivateAwake() {
    BindClick("Root/FirstButton", [this] {
        EndRating(*this, Protocol::GAME_EVENT_RATE_US_5);
        StoreReview::Get().OpenReview();
    });
    BindClick("Root/LaterButton", [this] {
        EndRating(*this, Protocol::GAME_EVENT_RATE_US_4);
        UIManager::Instance().OpenWindow(UINameConst::UIContactUs);
    });
}

void UIPopupRateUsController::OnCloseClicked() {
    EndRating(*this, Protocol::GAME_EVENT_RATE_US_CLOSE);
}

void UIPopupRateUsController::OnOpen() {
    CoolingTimeManager::UpdateCoolTime(OncePerDay, coolTimeKey);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_RATE_US_POP);
    StoreReview::Get().Prepare();
}

// --- Like us ---------------------------------------------------------------------------------------------------------

bool UIPopupLikeUsController::CanShowUI() {
    if (!FunctionUnlock::IsOpen(FuncUnlockType::LikeUs) || SavedHome().likeUsFinish) return false;
    if (CoolingTimeManager::IsCooling(OncePerDay, coolTimeKey)) return false;
    UIManager::Open<UIPopupLikeUsController>();
    return true;
}

void UIPopupLikeUsController::PrivateAwake() {
    BindClick("Root/FirstButton", [this] { Like(); });
    BindClick("Root/LaterButton", [this] { Decline("later"); });
}

void UIPopupLikeUsController::OnOpen() {
    CoolingTimeManager::UpdateCoolTime(OncePerDay, coolTimeKey);
    ResList rewards = LikeReward();
    Node& bubble = Child("Root/MiddleGroup/BubbleGroup");
    bubble.SetActive(!rewards.empty());
    if (!rewards.empty()) {
        bubble.Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(rewards[0].id));
        bubble.Child<Text>("RewardText").SetText(Utils::FormatNumber(rewards[0].count));
    }
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LIKE_US_POP);
}

void UIPopupLikeUsController::Like() {
    SavedHome().likeUsFinish = true;
    DeviceSystem::OpenAddress(Config::GlobalConfigManager::GetGlobal_Config_Number_Value("like_us_facebook_url"));
    AnimCloseWindow();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LIKE_US_LIKE, "likeusnow");
    if (ResList rewards = LikeReward(); !rewards.empty())
        CommonRewardManager::Instance().PopCommonReward(rewards, Grant::Now, {Protocol::ITEM_CHANGE_REASON_LIKE_US});
}

void UIPopupLikeUsController::Decline(const std::string& how) {
    SavedHome().likeUsFinish = true;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LIKE_US_LATER, how);
    AnimCloseWindow();
}

}
