#include "GameTest.h"
#include "home/settings/UIPopupSaveProgressController.h"
#include "platform/core/Threads.h"
#include "platform/device/DeviceSystem.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/InputField.h"
#include "platform/widgets/Text.h"
#include "sdk/core/OutsideServices.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Profile.h"
#include "services/localization/LocalizationManager.h"
#include "services/player/HeadIconUtils.h"
#include "services/settings/SettingManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class SettingsTest : public GameTest {
protected:
    void OpenSettings(Network network = Network::None) {
        StartGame(network);
        Play("option guide-finish", "run 1.5");
        Reopen();
    }
    void Reopen() { TapAndWait(UINameConst::UIMainHome, "Root/Views/MainGroup/TopGroup/Layout/ButtonSet"); }
    void TapAndWait(std::string_view window, const std::string& path) {
        Tap(window, path);
        Run(1.1);
    }
    void TapSetting(const std::string& path) { TapAndWait(UINameConst::UIPopupSet, "Root/BGGroup/BG/" + path); }
    static Node& Setting(const std::string& path) {
        return Find(UINameConst::UIPopupSet, "Root/BGGroup/BG").Child(path);
    }
    static const std::string& SavedName() { return SavedHome().avatarData->userName.Get(); }
};

struct FakeSignIn : FacebookSignIn {
    void Login(Callback<const Answer&> onEnd) override { onEnd(answer); }
    void LogOut(Callback<bool> onEnd) override { onEnd(true); }
    Answer answer;
};

}

TEST_F(SettingsTest, TheNameIsKeptUnlessItIsEmptyAndSurvivesQuitting) {
    OpenSettings();
    EXPECT_EQ(SavedName(), "");  // it begins as the player's number, which comes with the first login
    Play("back", "run 0.5");
    SavedCommon().playerId = 7;
    Reopen();
    TapSetting("PlayerGroup/ID/Button");
    EXPECT_EQ(SavedName(), "Player " + DeviceSystem::Clipboard());
    Play("back", "run 0.5");

    for (auto [typed, saved] :
         {std::pair("Juniper", "Juniper"), {"", "Juniper"}, {"  ", "Juniper"}, {"\u3000\u3000", "Juniper"}}) {
        Setting("PlayerGroup/Name").Get<InputField>()->SetValue(typed);
        TapSetting("TitleGroup/ButtonClose");
        EXPECT_EQ(SavedName(), saved);
        Reopen();
    }
    TapSetting("PlayerGroup/Name/Button");
    Play("type Juniper_of_Quiet_Orchard_Lane");  // in place of the old name
    Play("pause");
    WaitForWorkers();
    KillGame();  // in the background, while the window is still open
    RestartKilledGame();
    EXPECT_EQ(SavedName(), "Juniper_of_Quiet_Orc");

    SavedHome().avatarData->userName = "Player 2b7e151628aed2a6";  // the one that older versions gave to everybody
    RestartGame();
    EXPECT_EQ(SavedName(), "");
}

TEST_F(SettingsTest, TheWholeWindowStaysInSightHoweverTheGameIsResized) {
    Screen::SetSize(1600, 900);
    OpenSettings();
    for (auto [width, height] : {std::pair(1600, 900), {768, 1366}, {1366, 1024}}) {
        Screen::SetSize(width, height);
        Run(0.1);
        Vec3 corners[4];
        Setting("").GetWorldCorners(corners);
        for (const Vec3& corner : corners) EXPECT_TRUE(Screen::SafeArea().Contains(WorldToScreen(corner))) << width;
        Find(UINameConst::UIPopupSet, "").GetWorldCorners(corners);
        EXPECT_NEAR(WorldToScreen(corners[0]).x, 0, 1) << "the view itself fills the screen";
    }
}

TEST_F(SettingsTest, ASwitchReactsToEveryTap) {
    OpenSettings();
    for (bool closed : {true, false, true}) {
        Tap(UINameConst::UIPopupSet, "Root/BGGroup/BG/TopButtonGroup/MusicButton");
        Run(0.1);
        EXPECT_EQ(SettingManager::MusicClose(), closed);
        EXPECT_EQ(Setting("TopButtonGroup/MusicButton/CloseIcon").IsActive(), closed);
    }
    EXPECT_FALSE(SettingManager::SoundClose());
    EXPECT_TRUE(SettingManager::ShakeClose());  // a phone keeps still until it is asked
    Tap(UINameConst::UIPopupSet, "Root/BGGroup/BG/TopButtonGroup/ShakeButton");
    EXPECT_FALSE(SettingManager::ShakeClose());
}

TEST_F(SettingsTest, AHeadIsSavedOnlyWhenConfirmedAndItsDotGoesWhenSeen) {
    OpenSettings();
    HeadIconUtils::GetAvatar(5);
    EXPECT_TRUE(Setting("PlayerGroup/HeadGroup/RedPoint").IsActive());
    for (auto [button, saved] : {std::pair("Root/CloseButton", 0), {"Root/OKButton", 5}}) {
        TapSetting("PlayerGroup/HeadGroup");
        TapAndWait(UINameConst::UIPopupSetHead, "Root/ScrollView/Viewport/Content/Head5");
        TapAndWait(UINameConst::UIPopupSetHead, button);
        EXPECT_EQ(SavedHome().avatarData->avatarIconId, saved);
        EXPECT_FALSE(Setting("PlayerGroup/HeadGroup/RedPoint").IsActive());
    }
}

TEST_F(SettingsTest, OnlyAnotherLanguageBuildsTheGameAnew) {
    OpenSettings(Network::LocalServers);
    auto choose = [this](const std::string& locale) {
        TapSetting("MiddleButtonGroup/LanguageButton");
        TapAndWait(UINameConst::UIPopupLanguage, "Root/UI/Middle/Scroll View/Viewport/Content/" + locale);
        TapAndWait(UINameConst::UIPopupLanguage, "Root/UI/Middle/OKButton");
    };
    choose("en");
    ASSERT_TRUE(IsOpen(UINameConst::UIPopupSet));
    choose("de");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupSet));
    Tap(UINameConst::UILogin, "PlayButton");
    Play("until state Home", "run 1");
    EXPECT_EQ(Find(UINameConst::UIMainHome, "Root/BottomGroup/Middle/Play").Child<Text>("Text").GetText(), "Spielen");
    Play("option coupon HARVEST", "until texts has Erntekorb");  // The server has heard of it, too.
    RestartGame();
    EXPECT_EQ(LocalizationManager::Instance().GetCurrentLocale(), "de");
}

TEST_F(SettingsTest, SigningInEndsTheSpinnerWhateverTheAnswer) {
    OpenSettings(Network::LocalServers);
    using End = SignInService::Answer::End;
    FakeSignIn network;
    network.Use();
    for (End end : {End::Cancelled, End::Failed}) {
        network.answer.end = end;
        TapSetting("MiddleButtonGroup/FacebookButton");
        EXPECT_FALSE(WaitingManager::IsOpen());
        EXPECT_EQ(IsOpen(UINameConst::UINotice), end == End::Failed);
    }
    Play("back", "run 0.5");

    // One that began at the login window may fail while the player in the game answers a question.
    CommonUtils::OpenCommonConfirmWindow({.DescString = "Leave?"});
    UIPopupSaveProgressController::OnBindFacebookResult(false);
    Play("run 1", "expect texts has Leave?", "back", "run 1", "expect texts has Signing in with Facebook did not work",
         "back", "run 0.5");

    // The account is linked, too, when only the check of the save afterwards has no answer.
    network.answer = {.end = End::Success, .token = "june"};
    Play("server lose GET /api/profile");
    TapSetting("MiddleButtonGroup/FacebookButton");
    Play("until window Home/UIHomeMain 10");
    Reopen();
    EXPECT_FALSE(Setting("MiddleButtonGroup/FacebookButton").IsActive());
}
