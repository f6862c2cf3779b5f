#include "home/settings/UIPopupSetController.h"

#include "common/events/EventEnum.h"
#include "common/view/ShieldButtonOnClick.h"
#include "home/settings/HeadRedPoints.h"
#include "home/settings/UIPopupLanguageController.h"
#include "home/settings/UIPopupSaveProgressController.h"
#include "home/settings/UIPopupSetHeadController.h"
#include "platform/App.h"
#include "platform/core/Utf8.h"
#include "platform/device/DeviceSystem.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/InputField.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/account/AccountManager.h"
#include "sdk/asset/VersionManager.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Profile.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/player/HeadIconUtils.h"
#include "services/settings/SettingManager.h"
#include "store/model/StoreModel.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/privacy/UIPopupPolicyController.h"
#include "ui/windows/UINameConst.h"

namespace Game {
namespace {

constexpr auto SettingsPanel = "Root/BGGroup/BG";
constexpr int MaxNameLength = 20;

struct SettingSwitch {
    const char* path;
    bool (*isClosed)();
    void (*setClosed)(bool);
    void (*feedback)() = nullptr;
};
constexpr SettingSwitch settingSwitches[] = {
    {"TopButtonGroup/MusicButton", SettingManager::MusicClose, SettingManager::SetMusicClose},
    {"TopButtonGroup/SoundButton", SettingManager::SoundClose, SettingManager::SetSoundClose},
    {"TopButtonGroup/ShakeButton", SettingManager::ShakeClose, SettingManager::SetShakeClose,
     ShakeManager::ShakeMedium},
};

}

void UIPopupSetController::PrivateAwake() {
    BindPlayer();
    BindSwitches();
    BindLinks();
    RefreshUI();
    EventEnum::UPDATE_HEAD.Listen({this, &UIPopupSetController::UpdateHead});
}

void UIPopupSetController::OnOpen() {
    UpdateHead();
}

void UIPopupSetController::OnDestroy() {
    if (!App::IsQuitting()) EventEnum::UPDATE_NAME.Raise();
}

void UIPopupSetController::RefreshUI() {
    const Node& panel = Child(SettingsPanel);
    panel.Child<Text>("BottomGroup/UserIDText").SetText(Localized("UI_setting_user_id", idText));
    panel.Child<Text>("BottomGroup/VersionsText")
        .SetText(Localized("UI_setting_version", VersionManager::Instance().GetResDesplayVersion()));
    for (const SettingSwitch& setting : settingSwitches) {
        panel.Child(setting.path).Child("OpenIcon").SetActive(!setting.isClosed());
        panel.Child(setting.path).Child("CloseIcon").SetActive(setting.isClosed());
    }
    panel.Child("MiddleButtonGroup/ShopButton").SetActive(false);
    panel.Child("MiddleButtonGroup/AppleButton").SetActive(false);
    panel.Child("MiddleButtonGroup/FacebookButton").SetActive(!AccountManager::Instance().HasBindFacebook());
}

// --- Head, name and id -----------------------------------------------------------------------------------------------

void UIPopupSetController::BindPlayer() {
    const Node& group = Child(SettingsPanel).Child("PlayerGroup");
    const uint64_t player = SavedCommon().playerId;
    if (player) idText = Sdk::Utils::PlayerIdToString(player);
    group.Child<Text>("ID/Text").SetText(idText);
    group.Child("ID").SetActive(player != 0);

    // Before the first login there is no number yet, and the name would keep a wrong one.
    StorageAvatar& avatar = *SavedHome().avatarData;
    if (player && avatar.userName.Get().empty()) avatar.userName = "Player " + idText;
    auto& name = group.Child<InputField>("Name");
    name.SetValueSilently(avatar.userName.Get());
    name.limit = MaxNameLength;
    // Each letter is saved: the phone may end the game before the window closes. Without a name, the last one stays.
    name.changed.Add({this, [last = avatar.userName.Get()](const std::string& text) {
                          SavedHome().avatarData->userName = IsBlank(text) ? last : text;
                      }});

    auto copyId = [this] {
        DeviceSystem::SetClipboard(idText);
        CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("&key.ui_id_copied")});
    };
    auto chooseHead = [this] { AnimCloseWindow([] { UIManager::Open<UIPopupSetHeadController>(); }); };
    BindClick(
        "Name/Button", [&name] { name.SelectAll(); }, &group);
    BindClick("ID/Button", copyId, &group);
    BindClick("HeadGroup", chooseHead, &group);
    group.Child("HeadGroup/RedPoint").Attach<UIPopupSetHeadRedPoint>()->Init();
}

void UIPopupSetController::UpdateHead() {
    const AvatarViewState state = HeadIconUtils::GetMyViewState();
    if (!HeadIconUtils::GetUserAvatar(state)) return;
    const Node& group = Child(SettingsPanel).Child("PlayerGroup/HeadGroup");
    group.Child<Image>("Head").SetSprite(HeadIconUtils::GetHeadIcon(state));
    if (SpritePtr frame = HeadIconUtils::GetHeadIconFrame(state)) group.Child<Image>("BG").SetSprite(frame);
}

// --- Switches and links ----------------------------------------------------------------------------------------------

void UIPopupSetController::BindSwitches() {
    for (const SettingSwitch& setting : settingSwitches) {
        auto flip = [this, &setting] {
            setting.setClosed(!setting.isClosed());
            RefreshUI();
            if (setting.feedback) setting.feedback();
        };
        CommonUtils::SetShieldButTime(BindClick(setting.path, flip, &Child(SettingsPanel)), 0);
    }
}

void UIPopupSetController::BindLinks() {
    const Node* middle = &Child(SettingsPanel).Child("MiddleButtonGroup");
    auto chooseLanguage = [this] { AnimCloseWindow([] { UIManager::Open<UIPopupLanguageController>(); }); };
    BindClick(
        "ChatButton", [] { UIManager::Instance().OpenWindow(UINameConst::UIContactUs); }, middle);
    BindClick("LanguageButton", chooseLanguage, middle);
    BindClick(
        "ShopButton", [] { StoreModel::Instance().RestorePurchase(); }, middle);
    BindClick(
        "AppleButton", [this] { BindApple(); }, middle);
    BindClick(
        "FacebookButton", [this] { BindFacebook(); }, middle);
    BindClick(
        "DeleteArchive", [] { UIManager::Instance().OpenWindow(UINameConst::UIPopupDeleteArchive1); }, middle);

    const Node* bottom = &Child(SettingsPanel).Child("BottomGroup");
    BindClick(
        "BtnPrivacyPolicy", [] { UIManager::Open<UIPopupPolicyController>(Policy::Privacy); }, bottom);
    BindClick(
        "BtnTermsOfService", [] { UIManager::Open<UIPopupPolicyController>(Policy::Terms); }, bottom);
}

// --- Binding an account ----------------------------------------------------------------------------------------------

void UIPopupSetController::BindFacebook() {
    if (AccountManager::Instance().HasBindFacebook()) return;
    const int wait = WaitingManager::OpenWindow();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_BIND_FACEBOOK_LOGIN);
    auto onResult = [this, wait](bool success) {
        WaitingManager::End(wait);
        // It may have signed its own player in, and only the check of their save had no answer.
        success = success || AccountManager::Instance().HasBindFacebook();
        if (!success) GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_BIND_FACEBOOK_FAIL, "UNKNOWN");
        OnBindResult(success, "&key.UI_fb_accesstoken_ru_pwchange_text");
    };
    AccountManager::Instance().BindFacebook({this, onResult}, Unowned([wait] { WaitingManager::End(wait); }));
}

void UIPopupSetController::BindApple() {
    if (AccountManager::Instance().HasBindApple()) return;
    const int wait = WaitingManager::OpenWindow();
    auto onResult = [this, wait](bool success) {
        WaitingManager::End(wait);
        OnBindResult(success, "&key.UI_Apple_accesstoken_ru_pwchange_text");
    };
    AccountManager::Instance().BindApple({this, onResult}, Unowned([wait] { WaitingManager::End(wait); }));
}

void UIPopupSetController::OnBindResult(bool success, std::string_view failureText) {
    if (!success) return CommonUtils::TellInTurn({.DescString = Localized(failureText)});
    UIPopupSaveProgressController::SendLoginEvent();
    CloseNow();
}

}
