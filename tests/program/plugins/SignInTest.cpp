#include "PluginTest.h"
#include "platform/core/Clock.h"
#include "platform/data/Preferences.h"
#include "plugins/login/AppleSignInPlugin.h"
#include "plugins/login/FacebookSDKPlugin.h"
#include "sdk/native/SableNativeBridge.h"

using namespace Game;
using namespace Bridgekit;

namespace {

constexpr const char* signInWindow = "Device/UIDeviceSheet";
const IUserLogin::Permissions basicInfo{Constants::kUserPermissionBasicInfo};

// Drives a provider of its own, so that the account code does not react.
class SignInTest : public PluginTest {
protected:
    template <class Provider>
    Provider& Start() {
        StartGame(Network::LocalServers);
        Play("option board", "server sign-in accept");
        return Restart<Provider>();
    }
    template <class Provider>
    Provider& Restart() {
        auto dispatcher = std::make_shared<UserLoginDispatcher>();
        for (auto* list : {&dispatcher->onLoginOver, &dispatcher->onLogoutOver, &dispatcher->onRefreshUserInfoOver,
                           &dispatcher->onChangePermissionOver, &dispatcher->onReauthAccessTokenOver})
            list->Add(Unowned([this](const std::string& plugin, const UserInfo* user, const SDKError& error) {
                results += Format("[{0} {1} {2}]", plugin, error.err, user ? user->userId : "-");
            }));
        auto started = std::make_shared<Provider>(dispatcher);
        started->Initialize();
        provider = started;
        return *started;
    }
    std::string Results() {
        Run(0.5);
        return std::exchange(results, {});
    }

    std::shared_ptr<IUserLogin> provider;
    std::string results;
};

}

TEST_F(SignInTest, TheGameStandsStillBehindTheSheet) {
    auto& social = Start<FacebookSDKPlugin>();
    Play("server sign-in ask");
    social.Login(basicInfo);
    social.Login(basicInfo);
    EXPECT_EQ(Results(), "[FaceBook 8 -]") << "only one sheet opens";
    Play("back");
    EXPECT_EQ(Results(), "[FaceBook 3 -]");

    social.Login(basicInfo);
    Run(1);
    EXPECT_EQ(Clock::Scale(), 0);
    EXPECT_EQ(social.GetUserLoginStatus(), Constants::kLoginStatusUnknown);
    Tap(signInWindow, "Root/Accept");
    EXPECT_EQ(Results(), "[FaceBook 0 desktop-Robin]");
    EXPECT_EQ(Clock::Scale(), 1);
    EXPECT_TRUE(social.CheckLoggedIn());
    EXPECT_EQ(social.GetUserInfo()->userPermissions, (std::vector{3, 2}));
}

TEST_F(SignInTest, AValidTokenSavesTheSheetUnlessItLacksAPermission) {
    auto& social = Start<FacebookSDKPlugin>();
    social.RefreshUserInfo();
    EXPECT_EQ(Results(), "[FaceBook 10 -]");
    social.Login(basicInfo);
    Results();
    social.Login(basicInfo);
    EXPECT_EQ(results, "[FaceBook 0 desktop-Robin]");
    EXPECT_EQ(Told("social", "login"), 1);
    Results();
    Play("server sign-in cancel");
    social.Login({Constants::kUserPermissionFriendList});
    EXPECT_EQ(Results(), "[FaceBook 3 desktop-Robin]") << "a No counts, whatever token is there";
    Play("server sign-in accept");
    social.Login({Constants::kUserPermissionFriendList, Constants::kUserPermissionPublish});
    EXPECT_EQ(Told("social", "login publish publish_actions user_friends"), 1);
    social.RefreshUserInfo();
    Results();
    EXPECT_EQ(social.GetUserInfo()->userName, "Robin");

    Play("server sign-in cancel");
    social.ReauthToken(basicInfo);
    social.ChangePermission(basicInfo);
    EXPECT_EQ(Results(), "[FaceBook 3 desktop-Robin][FaceBook 3 desktop-Robin]");
    social.Logout();
    Play("server sign-in fail");
    social.Login(basicInfo);
    EXPECT_EQ(Results(), "[FaceBook 0 -][FaceBook 8 -]");
}

TEST_F(SignInTest, ALimitedTokenMustBeOursAndFresh) {
    struct Limited : FacebookSDKPlugin {
        using FacebookSDKPlugin::FacebookSDKPlugin;
        bool IsFacebookLimitedLoginMode() const override { return true; }
    };
    auto& social = Start<Limited>();
    social.Login(basicInfo);
    EXPECT_EQ(Results(), "[FaceBook 0 desktop-Robin]");
    EXPECT_EQ(social.GetUserInfo()->facebookMode, 1);

    Play("server sign-in cancel");
    auto& token = SocialNetwork::Get().authenticationToken;
    const auto [text, nonce] = *token;
    const SocialNetwork::AuthenticationToken bad[] = {
        {text, "another"}, {"a.b", nonce}, {"a.AAAAA.c", nonce}, {"a.e30.c", nonce}, {"a.eyJleHAiOjF9.c", nonce}};
    for (const auto& invalid : bad) {
        token = invalid;
        social.Login(basicInfo);
        EXPECT_EQ(Results(), "[FaceBook 3 desktop-Robin]") << invalid.text;
    }
}

TEST_F(SignInTest, TheDeviceMakersSignInForgetsARevokedUser) {
    auto& apple = Start<AppleSignInPlugin>();
    for (auto [outcome, result] :
         {std::pair{"cancel", "[Apple 3 -]"}, {"fail", "[Apple 5 -]"}, {"accept", "[Apple 0 desktop-Robin]"}}) {
        Play(std::string("server sign-in ") + outcome);
        apple.AttemptQuickLogin();
        EXPECT_EQ(Results(), result);
    }
    EXPECT_EQ(apple.GetUserInfo()->userName, "Robin");
    for (bool isRevoked : {false, true}) {
        if (isRevoked) DeviceSignIn::Get().PretendRevoked();
        Restart<AppleSignInPlugin>();
        Run(0.1);
        EXPECT_EQ(Preferences::Has("AppleUserId"), !isRevoked);
    }
    Play("server service device-sign-in fails");
    Restart<AppleSignInPlugin>().Login({});
    EXPECT_EQ(Results(), "[Apple 5 -]");
}

TEST_F(SignInTest, DataAccessIsReauthorisedAfterTwoRefreshes) {
    Start<FacebookSDKPlugin>().Login(basicInfo);
    Results();
    EXPECT_TRUE(SableNativeBridge::isFaceBookAccessTokenActive());
    Clock::Shift(91 * 86'400'000LL);
    EXPECT_FALSE(SableNativeBridge::isFaceBookAccessTokenActive());
    std::vector<int> answers;
    for (const char* outcome : {"server sign-in cancel", "server sign-in accept"}) {
        Play(outcome);
        SableNativeBridge::ReauthorizeFacebookDataAccess(Unowned([&](int answer) { answers.push_back(answer); }));
        Run(0.6);
    }
    EXPECT_EQ(answers, (std::vector{0, 1}));
    EXPECT_EQ(Told("social", "refresh"), 4);
}
