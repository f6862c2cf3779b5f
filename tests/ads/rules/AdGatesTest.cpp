#include "ads/AdsTest.h"
#include "ads/rules/ConsumeExtendManager.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "liveops/groups/PayLevelModel.h"
#include "sdk/core/OutsideServices.h"
#include "sdk/storage/records/Shop.h"

namespace Game {

using namespace ADConstDefine;
using AdGatesTest = AdsTest;

TEST_F(AdGatesTest, AVideoObeysLevelLimitAndCoolDown) {
    StartWithFill();
    struct Case {
        const char* what;
        int level, isOpen, limit, watched;
        int64_t later;
        bool canPlay;
        int left;
    };
    for (const Case& c : {Case{"fresh", 3, 1, 5, 0, 0, true, 5},
                          {"too young", 2, 1, 5, 0, 0, false, 5},
                          {"switched off", 3, 0, 5, 0, 0, false, 5},
                          {"cooling", 3, 1, 5, 1, 29'900, false, 4},
                          {"cooled", 3, 1, 5, 1, 30'000, true, 4},
                          {"clock set back", 3, 1, 5, 1, -31'000, true, 4},
                          {"used up", 3, 1, 5, 5, 14 * Hour - 1, false, 0},
                          {"next day", 3, 1, 5, 5, 14 * Hour, true, 5},
                          {"same date next year", 3, 1, 5, 5, 365 * Day, true, 5},
                          {"no plays at all", 3, 1, 0, 0, Day, false, 0}}) {
        SetClock(StartTime);
        SetLevel(c.level);
        VideoRow(RV_GET_ENERGY).IfOpen = c.isOpen;
        VideoRow(RV_GET_ENERGY).LimitPerDay = c.limit;
        Ads().ADClearRecord(RV_GET_ENERGY);
        for (int i = 0; i < c.watched; ++i) Ads().ADPlayRecord(RV_GET_ENERGY);
        Clock::Shift(c.later);
        EXPECT_EQ(Ads().CanPlayRV(RV_GET_ENERGY), c.canPlay) << c.what;
        EXPECT_EQ(Ads().CanPlayRVFilterFill(RV_GET_ENERGY), c.canPlay) << c.what;
        EXPECT_EQ(Ads().GetRvLeftCount(RV_GET_ENERGY), c.left) << c.what;
    }
    EXPECT_TRUE(Ads().CanPlayRV("a placement without a row"));
}

TEST_F(AdGatesTest, AVideoAcrossMidnightBelongsToTheOldDay) {
    StartWithFill();
    Ads().ADPlayRecord(RV_GET_ENERGY);
    SetClock(Midnight - 10 * Second);
    Ads().SetClickTimeRecord(RV_GET_ENERGY);
    SetClock(Midnight + 20 * Second);
    Ads().ADPlayRecord(RV_GET_ENERGY);
    EXPECT_EQ(Ads().GetRvLeftCount(RV_GET_ENERGY), 5);
    EXPECT_EQ(Ads().GetCurrentPlayCount(RV_GET_ENERGY), 1);
}

TEST_F(AdGatesTest, NoInterstitialComesInTheFirstHalfHour) {
    StartWithFill();
    const int64_t firstStart = Ad::Counters().loginTime;
    ASSERT_NEAR(firstStart, StartTime, Minute);
    for (int group : {901, 911, 912, 902, 921, 922}) {
        AdLocalConfigHandle::Instance().SetGroupDebug(group);
        Ad::Counters().passiveInterCompleteOrderNum = 999;
        SetClock(firstStart + 30 * Minute - 1);
        for (const Ad::InterstitialAd* row : AdConfigHandle::Instance().GetInterstitialAds())
            EXPECT_FALSE(Ads().CanPlayInterstitial(row->PlaceId)) << group << " " << row->Id;
        Clock::Shift(1);
        const bool hasPaid = group == 902 || group > 920, isKeenViewer = group == 911;
        EXPECT_EQ(Ads().CanPlayInterstitial(IN_TaskComplete), !hasPaid && !isKeenViewer) << group;
        EXPECT_EQ(Ads().CanPlayInterstitial(I_TIPS_REWARD), !hasPaid) << group;
        EXPECT_TRUE(Ads().CanPlayRV(RV_GET_ENERGY)) << group;
    }
}

TEST_F(AdGatesTest, EachExemptionAloneStopsAPassiveInterstitial) {
    StartWithFill();
    Clock::Shift(Hour);
    Ads().LoginRefreshData();
    struct Case {
        const char* what;
        void (*set)(bool on);
    };
    for (auto [what, set] :
         {Case{"paying", [](bool on) { PayLevelModel::Instance().IsPaying = on; }},
          {"bought the removal", [](bool on) { SavedHome().shopData->gotNoAds = on; }},
          {"free time", [](bool on) { Ads().DebugSetNoAddTime(on ? 60 : -1); }},
          {"level", [](bool on) { SetLevel(on ? 9 : 10); }},
          {"switched off", [](bool on) { InterstitialRow(IN_TaskComplete).IfOpen = !on; }},
          {"few orders", [](bool on) { Ad::Counters().passiveInterCompleteOrderNum = on ? 29 : 30; }},
          {"video", [](bool on) { Ad::Counters().playRvTodayTime = Clock::DeviceMs() - (on ? 899 : 900) * Second; }},
          {"limit", [](bool on) { Ad::Counters().interstitalPlayRecords.Get(IN_TaskComplete)->playCount = 2 + on; }},
          {"short list", [](bool on) { Segment().PassiveInterShowCD.resize(on ? 1 : 2); }}}) {
        Ad::Counters().passiveInterCompleteOrderNum = 30;
        set(true);
        EXPECT_FALSE(Ads().CanPlayInterstitial(IN_TaskComplete)) << what;
        set(false);
        EXPECT_TRUE(Ads().CanPlayInterstitial(IN_TaskComplete)) << what;
    }
}

TEST_F(AdGatesTest, PlayTimeEndsThePassiveCoolDownToo) {
    StartWithFill();
    Clock::Shift(Hour);
    AdLocalConfigHandle::Instance().StartPassInGamePlayTime(/*isReset=*/true);
    Frame(1201);                                                    // of the player before
    AdLocalConfigHandle::Instance().PausePassInGamePlayTime(true);  // as after a video
    Ads().LoginRefreshData();
    Frame(1199);
    EXPECT_FALSE(Ads().CanPlayInterstitial(IN_TaskComplete));
    Frame(2);
    EXPECT_TRUE(Ads().CanPlayInterstitial(IN_TaskComplete));
}

TEST_F(AdGatesTest, ActiveInterstitialsWaitLongerTheMoreThereWere) {
    StartWithFill();
    Clock::Shift(Hour);
    Ads().CanPlayInterstitial(I_TIPS_REWARD);  // begins the day
    struct Case {
        int playedToday, secondsSince, videosSince;
        bool canPlay;
    };
    for (const Case& c : {Case{1, 599, 1, false},
                          {1, 600, 0, true},
                          {1, 10, 2, true},
                          {2, 899, 2, false},
                          {2, 900, 0, true},
                          {2, 10, 3, true},
                          {3, 1199, 3, false},
                          {3, 10, 4, true},
                          {4, 9999, 9, false}}) {
        Ad::Counters().playActiveInterTodayNum = c.playedToday;
        Ad::Counters().playActiveInterTodayTime = Clock::DeviceMs() - c.secondsSince * Second;
        Ad::Counters().activeInterPlayRvNum = c.videosSince;
        EXPECT_EQ(Ads().CanPlayInterstitial(I_TIPS_REWARD), c.canPlay) << c.playedToday << " " << c.secondsSince;
    }
}

TEST_F(AdGatesTest, TheDayOfTheInterstitialsEndsAtThreeOnTheNextDay) {
    StartWithFill();
    struct Case {
        int64_t began, now;  // from a midnight
        bool isNewDay;
    };
    for (auto [began, now, isNewDay] : {Case{2 * Hour, 3 * Hour, false},
                                        {2 * Hour, Day + 3 * Hour - 1, false},
                                        {2 * Hour, Day + 3 * Hour, true},
                                        {23 * Hour, Day + 3 * Hour - 1, false},
                                        {23 * Hour, Day + 3 * Hour, true},
                                        {23 * Hour, 2 * Day + Hour, true}}) {
        Ad::Counters().interstitalDayTimestamp = Midnight + began;
        Ad::Counters().playActiveInterTodayNum = 4;
        SetClock(Midnight + now);
        EXPECT_EQ(Ads().IsReachInterstitialDailyLimit(I_TIPS_REWARD), !isNewDay) << began << " " << now;
    }
}

TEST_F(AdGatesTest, TheFreeTimeIsShownInTwoUnits) {
    StartWithFill();
    for (auto [seconds, text] : {std::pair{3601, "01h00m"}, {3600, "60:00"}, {59, "00:59"}, {-5, "00:00"}}) {
        Ads().DebugSetNoAddTime(seconds);
        EXPECT_EQ(Ads().GetNoAdsLeftTimeString(), text);
    }
}

TEST_F(AdGatesTest, LimitsUsedUpUnderAClockThatRanAheadEndWithTheRealDay) {
    StartWithFill();
    constexpr int balloonGems = 1;
    auto canPlay = [] {
        return std::vector{Ads().GetRvLeftCount(RV_GET_ENERGY) > 0,
                           !ConsumeExtendManager::IsFailedWithinLimit(balloonGems),
                           !Ads().IsReachInterstitialDailyLimit(I_TIPS_REWARD)};
    };
    Clock::Shift(30 * Day);
    Ads().RefreshLoginTime();
    EXPECT_EQ(canPlay(), (std::vector{true, true, true}));
    for (int i = 0; i < 5; ++i) {
        Ads().ADPlayRecord(RV_GET_ENERGY);
        ConsumeExtendManager::ADConsumeRecord(balloonGems);
    }
    Ad::Counters().playActiveInterTodayNum = 999;
    Clock::Shift(-30 * Day);
    Ads().RefreshLoginTime();
    EXPECT_EQ(Ads().TimeAfterFirstLogin(), 0);
    EXPECT_EQ(canPlay(), (std::vector{false, false, false}));
    SetClock(Midnight + 3 * Hour);  // when the interstitials' day ends too
    EXPECT_EQ(canPlay(), (std::vector{true, true, true}));
}

TEST_F(AdGatesTest, MilestonesAreReportedOnceAUtcDay) {
    struct Social : FacebookAppEvents {
        void LogAppEvent(const std::string& name, const TrackingParameters&) override { names.push_back(name); }
        std::vector<std::string> names;
    } social;
    StartWithFill();
    social.Use();
    for (int i = 0; i < 20; ++i) AdLogicManager::AddRewardWatchCount();
    SetClock(Midnight + Minute);
    for (int i = 0; i < 19; ++i) AdLogicManager::AddRewardWatchCount();
    Clock::Shift(30 * Day);
    AdLogicManager::AddRewardWatchCount();
    Clock::Shift(-30 * Day);
    for (int day = 0; day < 3; ++day, Clock::Shift(Day))
        for (int i = 0; i < 7; ++i) AdLogicManager::AddRewardWatchCount();
    EXPECT_THAT(social.names,
                testing::ElementsAre("RV_DIDREWARD_STAGE_1", "RV_DIDREWARD_STAGE_2", "RV_DIDREWARD_STAGE_1"));
}

TEST_F(AdGatesTest, PayingInsteadOfWatchingHasItsOwnLimits) {
    StartWithFill();
    constexpr int balloonGems = 1;
    for (int use = 0; use < 5; ++use) {
        ASSERT_TRUE(ConsumeExtendManager::CanShowConsumeExtend(balloonGems)) << use;
        ConsumeExtendManager::ADConsumeRecord(balloonGems);
        Clock::Shift(299 * Second);
        EXPECT_FALSE(ConsumeExtendManager::CanShowConsumeExtend(balloonGems));
        Clock::Shift(Second);
    }
    SetClock(Midnight - 1);
    EXPECT_FALSE(ConsumeExtendManager::CanShowConsumeExtend(balloonGems));
    SetClock(Midnight);
    ConsumeExtendManager::ADConsumeRecord(balloonGems);  // from a window that was open over midnight
    Clock::Shift(300 * Second);
    EXPECT_TRUE(ConsumeExtendManager::CanShowConsumeExtend(balloonGems));
    const_cast<Ad::ConsumeExtend*>(AdConfigHandle::Instance().GetConsumeExtendID(balloonGems))->LimitPerDay = 0;
    EXPECT_FALSE(ConsumeExtendManager::CanShowConsumeExtend(balloonGems));
}

}
