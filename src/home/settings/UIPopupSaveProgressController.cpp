#include "home/settings/UIPopupSaveProgressController.h"

#include "config/global/GlobalConfigManager.h"
#include "framework/Presence.h"
#include "framework/SceneHooks.h"
#include "game/economy/UserData.h"
#include "game/widgets/UIItemData.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/account/AccountManager.h"
#include "sdk/core/OutsideServices.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/dialogs/WaitingManager.h"

namespace Game {
namespace {

void ShowLinkReward(Node& badge, std::string_view key) {
    ResList rewards = ResData::ParseList(Config::GlobalConfigManager::GetGlobal_Config_Number_Value(key));
    badge.SetActive(!rewards.empty());
    if (rewards.empty()) return;
    UIItemData(badge, "Icon", "", "AmountText")
        .SetData(rewards[0], {.valueTextFormat = UIItemData::ValueTextFormat::PlusNumber});
}

// Whoever has grown tired of waiting at the login window may be in the game by now.
void EndSignIn(bool success, std::string_view failureText) {
    const bool isPlaying = Presence::IsThere();
    if (!isPlaying) WaitingManager::CloseWindow();
    if (!success)
        return (isPlaying ? CommonUtils::TellInTurn : CommonUtils::OpenCommonConfirmWindow)(
            {.DescString = Localized(failureText), .HasCloseButton = false});
    UIPopupSaveProgressController::SendLoginEvent();
    constexpr bool loginResult = false;
    SceneHooks::Instance().loginEnded.Raise(loginResult);
}

}

void UIPopupSaveProgressController::PrivateAwake() {
    BindEvent("Root/AppleSignButton", nullptr, [] {
        WaitingManager::OpenWindow();
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FTUE_ENTER_LOGIN_CLICK, "3");
        AccountManager::Instance().BindApple(OnBindAppleResult, WaitingManager::CloseWindow);
    });
    BindEvent("Root/FBSignButton", nullptr, [] {
        WaitingManager::OpenWindow();
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_BIND_FACEBOOK_LOGIN);
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FTUE_ENTER_LOGIN_CLICK, "2");
        AccountManager::Instance().BindFacebook(OnBindFacebookResult, WaitingManager::CloseWindow);
    });
}

void UIPopupSaveProgressController::OnOpen() {
    ShowLinkReward(Child("Root/AppleSignButton/Reward"), "link_apple_reward");
    ShowLinkReward(Child("Root/FBSignButton/Reward"), "link_fb_reward");
}

void UIPopupSaveProgressController::OnBindFacebookResult(bool success) {
    if (!success) GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_BIND_FACEBOOK_FAIL, "UNKNOWN");
    EndSignIn(success, "UI_bind_fb_fail_authen_error_text");
}

void UIPopupSaveProgressController::OnBindAppleResult(bool success) {
    EndSignIn(success, "UI_bind_apple_fail_authen_error_text");
}

void UIPopupSaveProgressController::SendLoginEvent() {
    if (auto* attribution = AttributionService::Find()) attribution->TrackEvent("social_login", {});
}

}
