#include "ads/AdsTest.h"
#include "ads/buttons/UIAdRewardButton.h"
#include "ads/rules/AdSceneOperations.h"
#include "debug/servers/LocalServers.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/merge/screen/ToolWindow.h"
#include "game/orders/model/OrderHooks.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "local/Services.h"
#include "platform/data/Json.h"
#include "platform/device/services/Mediation.h"
#include "platform/widgets/Button.h"
#include "plugins/SDK.h"
#include "protocol/bi.pb.h"
#include "sdk/api/BIManager.h"
#include "sdk/storage/StorageManager.h"
#include "services/audio/AudioPlayer.h"
#include "services/settings/SettingManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIRoot.h"

namespace Game {

using namespace ADConstDefine;

class AdSubSystemTest : public AdsTest {
protected:
    using Payer = AdSubSystem::Payer;
    using Style = UIAdRewardButton::ButtonStyle;

    AdSubSystem::Outcome Note() {
        return Unowned([this](bool watched) { outcomes.push_back(watched); });
    }
    void ExpectMusicAndClockRun() {
        EXPECT_FALSE(AudioPlayer::Instance().MusicClose());
        AdLocalConfigHandle::Instance().PausePassInGamePlayTime(false);
        const float before = AdLocalConfigHandle::Instance().GetPassInGamePlayTime();
        Run(0.2);
        EXPECT_GT(AdLocalConfigHandle::Instance().GetPassInGamePlayTime(), before);
    }
    void AllowInterstitials() {
        Clock::Shift(Hour);
        Ad::Counters().passiveInterCompleteOrderNum = 30;
        RunUntil([] { return !Ads().IsFailedInterstitalByAdNoFilled({}); });
    }
    static Node& MakeButton() {
        Node& node = *Node::Create("Watch", UIRoot::Instance().mUIRoot);
        node.Attach<Button>();
        return node;
    }
    // Returns the ad events of a placement that have reached the server, as type and reason.
    std::vector<std::pair<int, int>> EventsOf(std::string_view placement) {
        Frame(6);  // lets the delayed refusals go out
        Run(0.2);
        Frame(20);
        const int requests = LocalServers::Get().CountRequests("/bi");
        SendMarker();
        RunUntil([requests] { return LocalServers::Get().CountRequests("/bi") > requests; });
        Run(0.5);
        std::vector<std::pair<int, int>> found;
        for (const Protocol::BiEvent& event : LocalServers::Get().Events()) {
            Protocol::BiEventCommon payload;
            if (event.payload_type() != "BiEventCommon" || !payload.ParseFromString(event.payload())) continue;
            const auto& ad = payload.common_monetization_ad_event();
            if (ad.placement() == placement) found.emplace_back(ad.monetization_event_type(), ad.reason());
        }
        return found;
    }
    static void SendMarker() { BIManager::Instance().SendDebugEvent({{"end", "here"}}); }

    std::vector<bool> outcomes;
};

TEST_F(AdSubSystemTest, EveryVideoHasOneOutcomeAndOnlyAWatchedOnePays) {
    StartWithAds();
    Ads().LoginRefreshData();
    VideoRow(RV_GET_COIN).ShowInterval = 0;
    for (auto [outcome, isWatched, isExcused] : {std::tuple<std::string, bool, bool>{"skip", false, false},
                                                 {"expired", false, true},
                                                 {"fail", false, true},
                                                 {"no-fill", false, true},
                                                 {"lose", false, true},
                                                 {"watch", true, false}}) {
        SCOPED_TRACE(outcome);
        AwaitVideo();
        Play("option coins 0", "server ads " + outcome);
        outcomes.clear();
        Ads().PlayRV(RV_GET_COIN, Payer::Placement, Note());
        EXPECT_TRUE(outcomes.empty());
        EXPECT_TRUE(AudioPlayer::Instance().MusicClose());
        AwaitOutcome();
        EXPECT_EQ(Get("coins"), isWatched ? 60 : 0);
        if (isWatched) Play("run 1", "back");
        RunUntil([this] { return !outcomes.empty(); });
        ExpectMusicAndClockRun();
        EXPECT_THAT(outcomes, testing::ElementsAre(isWatched));
        EXPECT_EQ(Get("coins"), isWatched ? 60 : 0);
        EXPECT_EQ(Ads().GetRvLeftCount(RV_GET_COIN), isWatched ? 2 : 3);
        EXPECT_EQ(UIManager::Instance().GetOpenedWindowByPath(UINameConst::UINotice) != nullptr, isExcused);
        if (isExcused) Play("run 0.5", "back", "run 0.5");
    }

    // The word that no video came takes the place of no question.
    AwaitVideo();
    Play("server ads fail");
    Ads().PlayRV(RV_GET_COIN, Payer::Placement, Note());
    CommonUtils::OpenCommonConfirmWindow({.DescString = "Leave?"});
    AwaitOutcome();
    Play("run 0.7", "expect texts has Leave?", "back", "run 1", "expect texts has There is no video");
}

TEST_F(AdSubSystemTest, WhatAnAdHasPaidOutlivesAKill) {
    StartWithAds();
    Play("option coins 0");
    for (bool isVideo : {true, false}) {
        auto earn = [](bool watched) { UserData::Instance().AddRes(UserData::Coin, watched ? 7 : 0, {}); };
        AllowInterstitials();
        isVideo ? Ads().PlayRV(RV_BALLOON, Payer::Caller, Unowned(earn))
                : Ads().PlayInterstital(I_TIPS_REWARD, Unowned(earn));
        RunUntil([] { return Mediation::Get().IsShowing(); });
        StorageManager::Instance().SaveAndWait();
        AwaitOutcome();
        Run(0.1);
        KillGame();
        RestartKilledGame();
        EXPECT_EQ(Get("coins"), isVideo ? 7 : 14);
        AwaitVideo();
    }
}

TEST_F(AdSubSystemTest, AVideoThatHasBeenGivenUpDoesNotAppearAnyMore) {
    StartWithAds();
    Play("server ads late");
    Ads().PlayRV(RV_GET_COIN, Payer::Caller, Note());
    AwaitOutcome();
    for (int tenth = 0; tenth < 50; ++tenth) {
        Run(0.1);
        ASSERT_FALSE(Mediation::Get().IsShowing());
    }
    EXPECT_THAT(outcomes, testing::ElementsAre(false));
}

TEST_F(AdSubSystemTest, AVideoThatOutlastsItsPlayerPaysNobody) {
    StartWithAds();
    Play("option coins 0");
    Ads().PlayRV(RV_GET_COIN, Payer::Placement, Note());
    Play("option logout");
    AwaitOutcome();
    Run(1);
    EXPECT_THAT(outcomes, testing::IsEmpty());
    EXPECT_EQ(Get("coins"), 0);
    EXPECT_EQ(WriteJson(Show("windows")), R"(["Home/UILogin"])");
}

TEST_F(AdSubSystemTest, AMissingVideoIsNoNewsForWhoeverHasLoggedInSince) {
    StartWithAds();
    Play("server ads late");
    Ads().PlayRV(RV_GET_COIN, Payer::Caller, Note());
    Play("option logout", "run 1", "option home");
    AwaitOutcome();
    Run(1);
    EXPECT_EQ(WriteJson(Show("windows")), R"(["Home/UIHomeMain","Common/UICurrencyGroup"])");
}

TEST_F(AdSubSystemTest, AVideoSurvivesTheBackgroundAndASecondRequest) {
    StartWithAds();
    SettingManager::SetMusicClose(true);
    Ads().PlayRV(RV_BALLOON, Payer::Caller, Note());
    Ads().PlayRV(RV_BALLOON, Payer::Caller, Note());
    Play("run 0.02", "pause", "resume");
    RunUntil([this] { return outcomes.size() == 2; });
    Run(1);
    EXPECT_THAT(outcomes, testing::ElementsAre(false, true));
    EXPECT_EQ(Ads().GetRvLeftCount(RV_BALLOON), 19);
    EXPECT_TRUE(AudioPlayer::Instance().MusicClose()) << "the player had switched it off";
}

TEST_F(AdSubSystemTest, WithoutAnAdsManagerNothingIsOfferedAndPlaysFail) {
    StartWithAds();
    Bridgekit::SDK::GetInstance().m_AdsManager = nullptr;
    EXPECT_FALSE(Ads().CanPlayRV(RV_BALLOON));
    Ads().PlayRV(RV_BALLOON, Payer::Caller, Note());
    AwaitOutcome();
    Ads().PlayInterstital(IN_TaskComplete, Note());
    AwaitOutcome();
    EXPECT_THAT(outcomes, testing::ElementsAre(false, false));
}

TEST_F(AdSubSystemTest, ARewardOfThreeViewsIsPaidByTheThird) {
    StartWithAds();
    VideoRow(RV_GET_COIN).WatchTimes = 3;
    Play("option coins 0");
    for (auto [text, coins] : {std::pair{"1/3", 0}, {"2/3", 0}, {"0/3", 60}}) {
        AwaitVideo();
        Ads().PlayRV(RV_GET_COIN, Payer::Placement, {});
        AwaitOutcome();
        EXPECT_EQ(Ads().GetRvText(RV_GET_COIN), text);
        EXPECT_EQ(Get("coins"), coins);
    }
    Ads().ADPlayRecord(RV_GET_COIN);
    Clock::Shift(Day);
    EXPECT_EQ(Ads().GetRvText(RV_GET_COIN), "0/3") << "yesterday's view does not count any more";
    VideoRow(RV_GET_COIN).WatchTimes = 0;  // as in a row without the column
    EXPECT_EQ(Ads().GetRvText(RV_GET_COIN), "");
}

TEST_F(AdSubSystemTest, OnlyAnInterstitialThatShowedIsCountedAndPaid) {
    StartWithAds();
    Play("option coins 0");
    for (auto [outcome, shown] : {std::pair<std::string, int>{"fail", 0}, {"watch", 1}}) {
        Play("server ads watch");
        AllowInterstitials();
        Play("server ads " + outcome);
        Ads().PlayActiveIn(RV_GET_COIN, I_TIPS_REWARD, Payer::Placement, {});
        AwaitOutcome();
        EXPECT_EQ(Ad::Counters().playActiveInterTodayNum, shown);
        EXPECT_EQ(Ads().GetRvLeftCount(RV_GET_COIN), 3 - shown);
        EXPECT_EQ(Get("coins"), 60 * shown);
        EXPECT_FALSE(AudioPlayer::Instance().MusicClose());
    }
}

TEST_F(AdSubSystemTest, AnInterstitialBetweenTwoDeedsLeavesAWindowAlone) {
    StartWithAds();
    AllowInterstitials();
    UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupRommReturn);
    Ads().TryPlayOnFreeScreen(IN_Room_Decorate);
    EXPECT_FALSE(Ads().IsPlayingAd());
    UIManager::Instance().CloseWindow(UINameConst::UIPopupRommReturn, CloseMode::Destroy);
    Ads().TryPlayOnFreeScreen(IN_Room_Decorate);
    AwaitOutcome();
}

TEST_F(AdSubSystemTest, TheThirtiethOrderBringsAnInterstitialAndTheNextDoesNot) {
    StartWithAds();
    AllowInterstitials();
    Ad::Counters().passiveInterCompleteOrderNum = 28;
    for (int expected : {0, 1, 1}) {
        Play("option ready-order 11003", "run 1.5",
             "tap Merge/MergeMain Root/TaskList/Viewport/Content/Order0/Root/Button", "run 4");
        EXPECT_EQ(Get("interstitials"), expected);
    }
}

TEST_F(AdSubSystemTest, AnOrdersInterstitialNeverInterruptsThePlayer) {
    StartWithAds();
    AllowInterstitials();
    AskAboutItem(UINameConst::UIPopupMergeWarning, 11008, nullptr);
    OrderHooks::Instance().cardLeft.Raise();
    EXPECT_FALSE(Ads().IsPlayingAd());
    Play("run 0.5", "back", "run 0.5", "option cell 30=11001", "hold cell 30 31");
    OrderHooks::Instance().cardLeft.Raise();
    EXPECT_FALSE(Ads().IsPlayingAd()) << "an item hangs in the air";
    Play("release", "run 0.5");
    OrderHooks::Instance().cardLeft.Raise();
    EXPECT_TRUE(Ads().IsPlayingAd());
}

TEST_F(AdSubSystemTest, ComingBackBringsOneInterstitialAtHomeButNoneOnTheBoardOrAfterAVideo) {
    StartWithAds();
    Segment().RvShowPause = 0;
    InterstitialRow(IN_BackGround).LimitPerDay = 9;
    Segment().PassiveInterShowCD.assign({0, 0});
    AllowInterstitials();
    auto interstitialsAfterReturn = [this] {
        Play("pause", "resume", "run 2");
        return Get("interstitials");
    };
    EXPECT_EQ(interstitialsAfterReturn(), 0);
    SceneFsm::Get()->BackHome();
    Play("option open Home/UIPopupRateUs", "run 1");
    EXPECT_EQ(interstitialsAfterReturn(), 0) << "the player comes from the store's page";
    Play("back", "run 1");
    EXPECT_EQ(interstitialsAfterReturn(), 1);
    Play("until window Home/UIPopupIcebreakingPackRemoveAds", "run 1", "back", "run 1");
    Ads().PlayRV(RV_BALLOON, Payer::Caller, {});
    AwaitOutcome();
    EXPECT_EQ(interstitialsAfterReturn(), 1);
    EXPECT_EQ(interstitialsAfterReturn(), 2);
}

TEST_F(AdSubSystemTest, LeavingAnOfferIsCountedAndMayBringAnInterstitial) {
    using enum AdLocalOperate;
    StartWithAds();
    AllowInterstitials();
    InterstitialRow(IN_BALLOON_CLOSE).IfOpen = 1;
    InterstitialRow(IN_BALLOON_CLOSE).LimitPerDay = 1;
    struct Case {
        std::vector<AdLocalOperate> steps;
        int skipsInARow;
        bool plays;
    };
    auto& skips = AdLocalConfigHandle::Storage().judgingData->skipRvNum;
    skips = 1;
    for (const Case& c : {Case{{Close}, 1, false}, {{Open, Operate, Close}, 0, false}, {{Open, Close}, 1, true}}) {
        for (AdLocalOperate step : c.steps)
            AdSceneOperations::Instance().RefreshSceneOperate(AdLocalOperateScene::Skip, step,
                                                              AdLocalSkipScene::LuckBalloon);
        EXPECT_EQ(skips, c.skipsInARow);
        EXPECT_EQ(Ads().IsPlayingAd(), c.plays);
    }
}

// ---- Buttons

TEST_F(AdSubSystemTest, ButtonsFollowTheLimitAndReportEachExposureOnce) {
    StartWithAds();
    Node &hiding = MakeButton(), &greying = MakeButton();
    UIAdRewardButton::Create(hiding, {.placement = RV_BALLOON});  // a reused cell
    UIAdRewardButton::Create(hiding, {.placement = RV_SUPERLOGIN_RESET});
    bool isPressed = false;
    UIAdRewardButton::Create(greying, {.placement = RV_SUPERLOGIN_RESET,
                                       .style = Style::Disable,
                                       .pressed = Unowned([&isPressed] { isPressed = true; })});
    Run(1);
    EXPECT_EQ(Get("ad-exposures"), 2);

    hiding.SetAnchoredPosition({5000, 0});
    Run(0.5);
    hiding.SetAnchoredPosition({});
    Run(0.5);
    EXPECT_EQ(Get("ad-exposures"), 3);

    Ads().ADPlayRecord(RV_SUPERLOGIN_RESET);
    Run(8);
    EXPECT_FALSE(hiding.IsActive());
    EXPECT_FALSE(greying.Get<Button>()->Interactable());
    PointerEvent tap;
    greying.Get<Button>()->OnClick(tap);
    EXPECT_FALSE(isPressed) << "the window may close on it";
    Clock::Shift(Day);
    Run(1.5);
    EXPECT_TRUE(hiding.IsActive());
    EXPECT_TRUE(greying.Get<Button>()->Interactable());

    constexpr std::pair exposed{1, 0}, overTheLimit{3, 4};
    EXPECT_THAT(EventsOf(RV_SUPERLOGIN_RESET),
                testing::ElementsAre(exposed, exposed, exposed, exposed, exposed, overTheLimit));
    EXPECT_THAT(EventsOf(RV_BALLOON), testing::IsEmpty());
}

TEST_F(AdSubSystemTest, ADoubleTapPlaysOnceAndATapWithoutAVideoFails) {
    StartWithAds();
    Node& node = MakeButton();
    UIAdRewardButton::Create(node, {.placement = RV_SUPERLOGIN_RESET, .style = Style::Normal, .done = Note()});
    auto& clicked = node.Get<Button>()->clicked;
    clicked.Raise();
    clicked.Raise();
    AwaitOutcome();
    clicked.Raise();
    EXPECT_THAT(outcomes, testing::ElementsAre(true, false));
    EXPECT_FALSE(Ads().IsPlayingAd());
}

}
