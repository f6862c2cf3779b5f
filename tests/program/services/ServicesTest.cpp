#include <gmock/gmock.h>

#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "local/Services.h"
#include "platform/core/Clock.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceSystem.h"
#include "platform/device/Notifications.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/bi.pb.h"
#include "protocol/fernhold_bi.pb.h"
#include "sdk/api/BIManager.h"
#include "sdk/core/OutsideServices.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "services/abtest/ABTestManager.h"
#include "services/analytics/CReportManager.h"
#include "services/device/GamePauseManager.h"

using namespace Game;
using BiRecord = Protocol::BiEventFernhold;

class ServicesTest : public GameTest {
protected:
    void TearDown() override {
        GameTest::TearDown();
        Notifications::SetAvailable(true);
    }
    // Returns the seconds until that reminder is shown, or -1 if it is not scheduled.
    static int64_t ReminderIn(int id) {
        for (const Notification& reminder : Notifications::Scheduled())
            if (reminder.id == id) return (reminder.time - Clock::DeviceMs()) / 1000;
        return -1;
    }
    static std::vector<BiRecord> RecordsOnServer() {
        std::vector<BiRecord> records;
        for (const Protocol::BiEvent& event : LocalServers::Get().Events())
            if (event.payload_type() == "BiEventFernhold") records.emplace_back().ParseFromString(event.payload());
        return records;
    }
    static const CReportStats& Stats() { return CReportManager::Instance().Stats(); }
};

TEST_F(ServicesTest, LoadingWaitsForConsentAndAsksOnlyOnce) {
    Launch();
    Play("run 3", "tap PrivacyPolicy PrivacyPolicy/UI/BtnTermsOfService", "until window Loading/UIPopupPolicy", "run 1",
         "tap Loading/UIPopupPolicy Root/Paper/Browser");
    EXPECT_EQ(DeviceSystem::LastAddress(), "https://orchard.example/terms");
    Play("back", "run 1", "back", "run 1", "expect loading = 0");
    EXPECT_FALSE(IsOpen("Loading/UIPopupPolicy"));
    Play("tap PrivacyPolicy PrivacyPolicy/UI/AgreeButton", "until state Login");
    EXPECT_FALSE(IsOpen("PrivacyPolicy"));
    EXPECT_TRUE(Preferences::Has("GDPR"));
    EXPECT_TRUE(SavedHome().privacy_agreed);
}

TEST_F(ServicesTest, RemindersExistOnlyWhileTheGameIsAway) {
    GoToBoard();
    Play("option energy 3", "option cell 23=60402", "run 1", "pause");
    EXPECT_NEAR(ReminderIn(10), 2 * 3600, 30);  // The game starts at 10:00 UTC.
    EXPECT_NEAR(ReminderIn(39), 2 * 3600 + 29 * 86'400, 30);
    EXPECT_EQ(ReminderIn(1), 28'800);
    EXPECT_GT(ReminderIn(5), 0);
    EXPECT_GT(ReminderIn(6), 0) << "the beehive will have honey";
    EXPECT_EQ(Notifications::Scheduled().front().title, "Quiet Orchard Lane");
    Play("resume");
    EXPECT_TRUE(Notifications::Scheduled().empty());

    Play("clock +7200", "option energy 500", "pause");
    EXPECT_EQ(ReminderIn(10), -1);
    EXPECT_GT(ReminderIn(11), 0);
    EXPECT_EQ(ReminderIn(5), -1);
    Play("resume", "option logout", "run 2", "pause");
    EXPECT_EQ(ReminderIn(1), 28'800) << "who leaves at the login window is reminded too";
    Play("resume");
}

TEST_F(ServicesTest, WhoLeavesWhileTheGameLoadsIsRemindedToo) {
    Launch();
    Play("run 1", "pause");
    EXPECT_TRUE(Notifications::Scheduled().empty()) << "there are no texts yet";
    Play("resume", "tap PrivacyPolicy PrivacyPolicy/UI/AgreeButton", "run 0.5", "expect state = Loading", "pause");
    EXPECT_EQ(ReminderIn(1), 28'800);
    Play("resume", "until state Login");
    EXPECT_TRUE(Notifications::Scheduled().empty());
}

TEST_F(ServicesTest, ChurnCountersBeginAnewWithAnotherPlayer) {
    StartGame();
    GameBIManager::Instance().SendItemChangeEvent(102, -50, 0, {Protocol::ITEM_CHANGE_REASON_DECORATE});
    CReportManager::Instance().SaveStatsToLocal();
    CReportManager::Instance().InitStats();
    EXPECT_EQ(Stats().total_coin_used, 50);
    auto& player = SavedCommon().playerId;
    for (uint64_t id : {7, 8}) {
        player = id;
        CReportManager::Instance().InitStats();
    }
    EXPECT_EQ(Stats().total_coin_used, 0);
}

TEST_F(ServicesTest, ADeviceWithoutNotificationsGetsNone) {
    Notifications::SetAvailable(false);
    StartGame();
    Play("pause");
    EXPECT_TRUE(Notifications::Scheduled().empty());
    Play("resume");
}

TEST_F(ServicesTest, AResumeCallbackRunsOnce) {
    StartGame();
    int calls = 0;
    GamePauseManager::Instance().AddCallback(Unowned([&] { ++calls; }));
    Play("pause", "resume", "pause", "resume");
    EXPECT_EQ(calls, 1);
}

TEST_F(ServicesTest, TheServerChoosesTheModeOnlyForPlayersInItsTest) {
    StartGame(Network::LocalServers);
    Run(1);
    EXPECT_TRUE(ABTest::ABTestManager::IsABTestNewWorld());
    EXPECT_FALSE(ABTest::ABTestManager::GetBoolValue("ABTEST_NEW_WORLD2", 0));
    EXPECT_FALSE(ABTest::ABTestManager::GetBoolValue("UNKNOWN", 0));
    SavedHome().abTestConfig.Clear();
    EXPECT_FALSE(ABTest::ABTestManager::IsABTestNewWorld());
}

TEST_F(ServicesTest, ChurnCountersSurviveAFailedReportAndARestart) {
    StartGame();
    CReportManager::Instance().ResetStats();
    GameBIManager& analytics = GameBIManager::Instance();
    analytics.SendItemChangeEvent(102, -50, 0, {Protocol::ITEM_CHANGE_REASON_DECORATE});
    analytics.SendMergeEvent({.MergeEventType = Protocol::MERGE_EVENT_SPLIT}, /*isSendBi=*/false);
    analytics.SendGameEvent(Protocol::GAME_EVENT_IAP_SHOP_ID, "102", "4.99");
    analytics.SendGameEvent(Protocol::GAME_EVENT_MERGE_EVENT_GAME_FULL, "0");
    analytics.SendGameEvent(Protocol::GAME_EVENT_FINISH_TASK);
    Run(31);
    RestartGame();
    EXPECT_EQ(Stats().total_coin_used, 50);
    EXPECT_EQ(Stats().coin_used_decorate, 50);
    EXPECT_EQ(Stats().total_coin_gain, 0);
    EXPECT_EQ(Stats().split_item_count, 1);
    EXPECT_EQ(Stats().payment_amount, 4.99);
    EXPECT_EQ(Stats().full_count, 1);
    EXPECT_EQ(Stats().bag_full_count, 0);
    EXPECT_EQ(Stats().tasks_completed, 1);
}

TEST_F(ServicesTest, WhatIsCountedDuringAReportGoesIntoTheNextOne) {
    StartGame(Network::LocalServers);
    GameBIManager& analytics = GameBIManager::Instance();
    analytics.SendGameEvent(Protocol::GAME_EVENT_DEC_MISSION);
    analytics.SendGameEvent(Protocol::GAME_EVENT_FINISH_TASK);
    analytics.SendGameEvent(Protocol::GAME_EVENT_DEC_MISSION);
    Run(20);
    EXPECT_EQ(Stats().tasks_completed, 0);
    EXPECT_EQ(Stats().decoration_missions, 1);
    EXPECT_EQ(std::ranges::count_if(RecordsOnServer(),
                                    [](const BiRecord& record) {
                                        const auto& event = record.game_event();
                                        return event.game_event_type() ==
                                                   BiRecord::GAME_EVENT_CHURNPREDICTION_CHURNVALUE &&
                                               event.data3() == "0.2";
                                    }),
              1);
}

TEST_F(ServicesTest, AnOpeningStoryThatWasReadToItsEndIsNotReportedAsSkipped) {
    StartGame(Network::LocalServers);
    Play("option open Home/UIOpeningStory");
    for (int line = 1; line <= 3; ++line) Play("run 1.1", "tap Home/UIOpeningStory TextContent/Button");
    Play("run 0.05", "expect windows has Home/UIOpeningStory", "back", "run 20");
    auto count = [records = RecordsOnServer()](BiRecord::GameEventType type) {
        return std::ranges::count_if(
            records, [type](const BiRecord& record) { return record.game_event().game_event_type() == type; });
    };
    EXPECT_EQ(count(BiRecord::GAME_EVENT_CGSTORY_ID), 3);
    EXPECT_EQ(count(BiRecord::GAME_EVENT_CGSTORY_SKIN), 0);
}

TEST_F(ServicesTest, AReportTakesNothingFromTheCountersOfTheNextPlayer) {
    StartGame(Network::LocalServers);
    Run(2);
    auto& player = SavedCommon().playerId;
    const uint64_t first = player;
    for (uint64_t next : {first, first + 1}) {
        CReportManager::Instance().SaveStatsToLocal();
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FINISH_TASK);
        player = next;
        CReportManager::Instance().InitStats();
        player = first;
        Run(20);
        EXPECT_EQ(Stats().tasks_completed, 0);
    }
}

TEST_F(ServicesTest, OnlyMilestonesReachTheAttributionService) {
    struct Recorder : AttributionService {
        void TrackEvent(const std::string& name, const TrackingParameters&) override { names.push_back(name); }
        void SetPartnerParameter(const std::string&, const std::string&) override {}
        std::vector<std::string> names;
    } recorder;
    StartGame();
    recorder.Use();
    for (int room : {0, 10}) GameBIManager::SendRoomCompleteThirdBI(room);
    for (int row : {102, 104}) GameBIManager::SendPurchaseCompleteThirdBI(row);
    for (int videos : {12, 13}) GameBIManager::SendRvThirdBI(videos);
    EXPECT_THAT(recorder.names,
                testing::ElementsAre("GAME_EVENT_PASS_Room1", "PURCHASE_diamond2_4_99", "RV_DIDREWARD_STAGE_12"));
}

TEST_F(ServicesTest, ATrackingRowIsFoundInAnySpellingButNotByAGameEvent) {
    StartGame();
    auto row = [](std::string_view name) { return BIManager::Instance().GetThirdPartyTrackingConfig(name); };
    const auto* firstRoom = row("GAME_EVENT_PASS_Room1");
    ASSERT_TRUE(firstRoom);
    EXPECT_FALSE(firstRoom->adjustEventToken.empty());
    for (const char* name : {"GAME_EVENT_PASS_ROOM1", "gameeventpassroom1", "GameEventPassRoom1"})
        EXPECT_EQ(row(name), firstRoom) << name;
    EXPECT_FALSE(row("GAME_EVENT_PASS_Room11"));
    const auto* types = BiRecord::GameEventType_descriptor();
    for (int i = 0; i < types->value_count(); ++i)
        EXPECT_FALSE(row(types->value(i)->name())) << types->value(i)->name();
}

using ServicesLong = ServicesTest;

TEST_F(ServicesLong, TheServerCanFollowTheFirstTenMinutes) {
    Launch(Network::LocalServers);
    Play("until window PrivacyPolicy", "run 1", "tap PrivacyPolicy PrivacyPolicy/UI/AgreeButton", "until state Home",
         "option play 600", "run 40");

    std::vector<BiRecord::GameEventType> firstTimeEvents;
    uint32_t level = 0;
    std::optional<int64_t> coins;
    int merges = 0;
    for (const BiRecord& record : RecordsOnServer()) {
        EXPECT_GE(record.common().level(), level);
        level = record.common().level();
        merges += record.has_merge_event() && record.merge_event().merge_event_type() == BiRecord::MERGE_EVENT_MERGE;
        auto type = record.game_event().game_event_type();
        if (record.has_game_event() && BiRecord::GameEventType_Name(type).find("FTUE") != std::string::npos) {
            EXPECT_THAT(firstTimeEvents, testing::Not(testing::Contains(type)));
            firstTimeEvents.push_back(type);
        }
        if (const auto& change = record.item_change(); change.item() == BiRecord::ITEM_COIN) {
            auto current = static_cast<int64_t>(change.current());
            EXPECT_EQ(coins.value_or(current - change.amount()) + change.amount(), current);
            coins = current;
        }
    }
    firstTimeEvents.resize(3);
    EXPECT_THAT(firstTimeEvents,
                testing::ElementsAre(BiRecord::GAME_EVENT_FTUE_LAUNCH_APP, BiRecord::GAME_EVENT_FTUE_PRIVACY_POP,
                                     BiRecord::GAME_EVENT_FTUE_PRIVACY_ACCEPT));
    EXPECT_GT(merges, 10);
    EXPECT_GT(level, 1u);
    EXPECT_EQ(level, Show("level").As<uint32_t>());
    EXPECT_EQ(coins, Show("coins").As<int64_t>());
}
