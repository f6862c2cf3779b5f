#include "program/login/UILoginController.h"

#include "framework/MyGame.h"
#include "framework/Presence.h"
#include "framework/SceneFsm.h"
#include "framework/SceneHooks.h"
#include "game/economy/Economy.h"
#include "game/merge/model/MergeManager.h"
#include "platform/core/Clock.h"
#include "platform/scene/Node.h"
#include "program/StartSubSystems.h"
#include "program/login/AdaptGameManager.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/account/ABTestManager.h"
#include "sdk/account/AccountManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

void AdaptSave() {
    AdaptGameManager::AdaptGame();
}

// The answer to the A/B test decides where a new player lives, so it is worth a short wait.
bool IsHomeUndecided() {
    return !SavedHome().isFirstLogin && Sdk::ABTestManager::Instance().IsWaitingForAnswer();
}

// A renewed login does not ask by itself.
void AskForHome() {
    Sdk::ABTestManager& tests = Sdk::ABTestManager::Instance();
    if (!SavedHome().isFirstLogin && !tests.HasAnswer() && !tests.IsWaitingForAnswer()) tests.Init();
}

Routine EnterGameSoon() {
    constexpr float longestWait = 3;  // seconds
    co_await Seconds(0.5);
    AskForHome();
    const bool isPlayWaiting = IsHomeUndecided() && UIManager::Opened<UILoginController>();
    const int wait = isPlayWaiting ? WaitingManager::OpenWindow(longestWait) : 0;
    for (double begin = Clock::RealTime(); IsHomeUndecided() && Clock::RealTime() - begin < longestWait;)
        co_await NextFrame();
    WaitingManager::End(wait);
    if (Presence::IsThere()) co_return;  // A slow login may end after a second tap has led in.
    auto& home = SavedHome();
    bool hadEnteredHome = home.isFirstLogin;
    if (!hadEnteredHome) home.abTestConfig.TryAdd("ABNewWorld2", "ABNewWorld2");
    AdaptSave();
    if (hadEnteredHome && !home.isFirstLogin) {  // the save was reset, so what has read it must load again
        SceneFsm::Get()->ClientInited = false;
        Presence::Instance().End();
        MyGame::Instance().NotifyPlayerChanged();
    }

    Presence::Instance().Begin();
    SceneHooks& hooks = SceneHooks::Instance();
    hooks.loggedIn.RaiseRange(LoginStep::FirstRoom, LoginStep::FirstRoom);
    MyGame::Instance().InitManager(/*isLogin=*/true);
    SceneFsm::Get()->EnterGame();
    MergeManager::Instance().SendMergeBoardBI(MergeBoardEnum::Main);
    hooks.loggedIn.RaiseRange(LoginStep::Ads, LoginStep::Other);
}

void OnSocialLoginResult(bool success) {
    if (SocialLogin* popUp = SocialLogin::Find()) return popUp->OnBindFacebookResult(success);
    WaitingManager::CloseWindow();
    if (success) UILoginController::OnLoginResult(false);
}

}

void UILoginController::OnLoginResult(bool loginResult) {
    if (SocialLogin* popUp = SocialLogin::Find(); popUp && loginResult) popUp->SendLoginEvent();
    RunOnce();
    if (!Presence::IsThere()) WaitingManager::CloseWindow();  // a late answer may come while they play
    StartShared(EnterGameSoon());
}

void UILoginController::PrivateAwake() {
    isPlayDefaultAudio = false;
    BindClick("PlayButton", [this] {
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FTUE_ENTER_LOGIN_CLICK, "1");
        LogIn();
    });
    BindClick("FacebookButton", [this] { OnSocialLogin(); });
    BindClick("SaveProgressButton", [] { UIManager::Instance().OpenWindow(UINameConst::UISaveProgress); });
}

void UILoginController::OnOpen() {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FTUE_ENTER_LOGIN_SCREEN);
    RunOnce();
    const AccountManager& account = AccountManager::Instance();
    bool hasApple = AppleAccountSubSystem::Instance().SupportAppleLogin();
    Child("FacebookButton").SetActive(!account.HasBindFacebook() && !hasApple);
    Child("SaveProgressButton").SetActive(hasApple && !account.HasBindFacebook() && !account.HasBindApple());
    UIManager::Instance().CloseWindow(UINameConst::UIMainGroup, CloseMode::Destroy);
    SceneHooks::Instance().loginShown.Raise();
}

bool UILoginController::TakeTap() {
    constexpr double pause = 3;  // seconds
    if (lastTapAt && Clock::RealTime() - *lastTapAt < pause) return false;
    lastTapAt = Clock::RealTime();
    return true;
}

void UILoginController::LogIn() {
    if (!TakeTap()) return;
    WaitingManager::OpenWindow(/*timeOut=*/10, /*delayTime=*/0.5f, [] { OnLoginResult(false); });
    AccountManager::Instance().Login(&OnLoginResult);
}

void UILoginController::OnSocialLogin() {
    if (!TakeTap()) return;
    WaitingManager::OpenWindow(/*timeOut=*/30);
    lastTapAt.reset();  // The spinner keeps taps away, and whoever has thought better of it may press "Play" at once.
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_BIND_FACEBOOK_LOGIN);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FTUE_ENTER_LOGIN_CLICK, "2");
    AccountManager::Instance().BindFacebook(&OnSocialLoginResult, &WaitingManager::CloseWindow);
}

}
