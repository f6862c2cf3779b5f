#include "AdGroupsTest.h"
#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "liveops/groups/GamePlayTimeTracker.h"
#include "liveops/groups/sheets/AdLocalConfigManager.h"

namespace Game {

class LocalGroupsTest : public AdGroupsTest {
protected:
    void SetUp() override {
        AdGroupsTest::SetUp();
        StartGame();
        Groups().TryInitLastLoginTime();
    }
    // Groups 1 to 8 are empty free groups; 11, 12 and 13 pay up to $4.98, from $4.99 and from $20 a day.
    static void UseTestRules() {
        AdLocalConfigManager::Instance().InitConfig(R"({
        "campaigninto": [{"GroupId": 5, "NetworkKey": "Alpha,beta", "CampaignKey": "spring"},
                         {"GroupId": 6, "NetworkKey": "gamma", "CampaignKey": "-1"},
                         {"GroupId": 7, "NetworkKey": "", "CampaignKey": "lost"},
                         {"GroupId": 8, "NetworkKey": "-1", "CampaignKey": "stray"}],
        "usertypeinto": [{"GroupId": 100, "CountryT0": "US", "CountryT1": "DE,FR", "CountryT2": "ES",
                          "FreeUserInto": [1, 2, 3, 4, 5, 6, 7, 8]},
                         {"GroupId": 5, "FreeUserInto": [2]}, {"GroupId": 7, "FreeUserInto": [77]},
                         {"GroupId": 6, "IntoType": 1, "PayUserInto": [11, 12, 13]}],
        "newuserintopolling": [{"GroupIDPollingTarget": [901]}],
        "usertypeconfig": [
            {"UserTypeId": 901, "PayPowerInterval": [-1], "PayPowerCycle": [-1], "UserExportCondition": [2, 20, -1, 3, 100],
             "WatchRvNum": [3, 6], "WatchRvMaxCycle": -1, "Watch5sInterNum": [1, 2], "Watch5sInterMaxCycle": 1,
             "FreeExportTarger": [1, 2, 3, 4]},
            {"UserTypeId": 1}, {"UserTypeId": 2}, {"UserTypeId": 3}, {"UserTypeId": 4},
            {"UserTypeId": 5}, {"UserTypeId": 6}, {"UserTypeId": 7}, {"UserTypeId": 8},
            {"UserTypeId": 11, "PayPowerInterval": [1, 498], "PayPowerCycle": [1, 3, 9]},
            {"UserTypeId": 12, "PayPowerInterval": [499, 1999], "PayPowerCycle": [1, 3, 9], "UserExportCondition": [2],
             "PayUserWaitPayExport": 11, "PayUserFreeExport": [1], "PayUserSecondExport": 5,
             "OldUserExport": [1], "OldUserInto": 6},
            {"UserTypeId": 13, "PayPowerInterval": [2000, -1], "PayPowerCycle": [1, 3, 9], "UserExportCondition": [2],
             "PayUserWaitPayExport": -1, "OldUserInto": -1}]})");
        ASSERT_TRUE(AdLocalConfigManager::Instance().ConfigFromRemote);
    }
    static void Enter(int group) {
        Groups().ClearDataDebug();
        GroupData().curLowTimes = 0;
        GroupData().lastPayTime = 0;
        GroupData().lastSinglePay.Clear();
        Groups().SetGroupDebug(group);
    }
    static void Watch(int videos, int interstitials) {
        while (videos--) Groups().RefreshAdPlayNum(/*isRv=*/true);
        while (interstitials--) Groups().RefreshAdPlayNum(/*isRv=*/false);
    }
    static int Group() { return GroupData().curGroup; }
};

TEST_F(LocalGroupsTest, TheEntryGroupFollowsCampaignCountryAndPlatform) {
    EXPECT_EQ(Group(), 901);
    UseTestRules();
    struct Case {
        int platform;
        const char *country, *network, *campaign, *referrer;
        int group;
    };
    const char* referrer = R"({"fb_install_referrer": "{\\\"campaign_group_name\\\": \\\"Spring sale\\\"}"})";
    for (Case c : {Case{0, "us", "", "", "", 1},
                   {0, "FR", "", "", "none", 2},
                   {1, "", "", "", "", 5},
                   {1, "ES", "", "", "", 7},
                   {1, "BR", "", "", "", 8},
                   {1, "BR", "ALPHA ads", "In Spring", "", 2},
                   {1, "BR", "beta", "autumn", "", 8},
                   {1, "BR", "beta", "autumn", referrer, 2},
                   {1, "BR", "gamma", "", "", 13},
                   {1, "BR", "any", "lost", "", 901},
                   {1, "BR", "", "stray", "", 901}}) {
        GroupData().initCount = 0;
        GroupData().curGroup = 0;
        SavedCommon().platform = c.platform;
        SavedCommon().country = c.country;
        SavedCommon().marketing->network = c.network;
        SavedCommon().marketing->campaign = c.campaign;
        SavedCommon().marketing->fbInstallReferrer = c.referrer;
        Groups().InitGroup();
        EXPECT_EQ(Group(), c.group) << c.country << " " << c.network << " " << c.campaign;
    }
}

TEST_F(LocalGroupsTest, ALateAttributionMovesOnlyANewcomerAndOnlyTenTimes) {
    SavedCommon().marketing->campaign = "rewarded";
    Groups().InitGroup();
    EXPECT_EQ(Group(), 911);
    Groups().OnPaySuccess(Priced(0.99f));
    Groups().InitGroup();
    EXPECT_EQ(Group(), 902);
    EXPECT_GT(GroupData().curDayPay, 0);

    Enter(901);
    GroupData().initCount = 10;
    Groups().InitGroup();
    EXPECT_EQ(Group(), 901);
}

TEST_F(LocalGroupsTest, AnAdBreakOfAnOlderSaveIsRememberedWhenItsCountsAreCleared) {
    GroupData().curDayInNum = 1;
    Groups().InitGroup();
    EXPECT_EQ(GroupData().curDayInNum, 0);
    EXPECT_TRUE(AdLocalConfigHandle::HasMetAdBreak());
}

TEST_F(LocalGroupsTest, AnOldSaveEntersOnceByItsSpendTierAndLeavesByItsOwnThresholds) {
    UseTestRules();
    GroupData().isNewUser = false;
    GroupData().initCount = 0;
    SavedCommon().marketing->network = "gamma";
    PayLevelModel::Instance().ChangePayLevel(2);
    Groups().InitGroup();
    EXPECT_EQ(Group(), 12);
    PassDays(1);
    Groups().InitGroup();
    EXPECT_EQ(Group(), 6);
}

TEST_F(LocalGroupsTest, AFreePlayerMovesByTheBestRecentDay) {
    UseTestRules();
    struct Case {
        int videosYesterday, interstitialsYesterday, videos, interstitials, group;
    };
    for (Case c :
         {Case{7, 0, 0, 0, 1}, {0, 0, 6, 9, 2}, {4, 0, 1, 0, 2}, {3, 0, 3, 3, 3}, {0, 0, 0, 2, 4}, {0, 9, 0, 0, 4}}) {
        Enter(901);
        Watch(c.videosYesterday, c.interstitialsYesterday);
        PassDays(1);
        Watch(c.videos, c.interstitials);
        Groups().RefreshJudgingData(AdLocalDataType::CompletedOrder, 19);
        EXPECT_EQ(Group(), 901);
        Groups().RefreshJudgingData(AdLocalDataType::CompletedOrder);
        EXPECT_EQ(Group(), c.group) << c.videosYesterday << " " << c.videos << " " << c.interstitials;
        EXPECT_EQ(GroupData().judgingData->completeOrderNum, 0);
    }
}

TEST_F(LocalGroupsTest, SkippedVideosCountOnlyInARow) {
    UseTestRules();
    Groups().RefreshJudgingData(AdLocalDataType::CloseShop, 50);
    Groups().RefreshJudgingData(AdLocalDataType::SkipRv, 2);
    Groups().RefreshJudgingData(AdLocalDataType::SkipRv, 1, /*isSkipRv=*/false);
    Groups().RefreshJudgingData(AdLocalDataType::SkipRv, 2);
    EXPECT_EQ(Group(), 901);
    Groups().RefreshJudgingData(AdLocalDataType::SkipRv);
    EXPECT_EQ(Group(), 4);
}

TEST_F(LocalGroupsTest, EnergySpentOnTheBoardIsCounted) {
    GoToBoard();
    Play("drag cell 30 31", "run 0.5", "tap cell 31");
    EXPECT_EQ(GroupData().judgingData->energyNum, 1);
}

TEST_F(LocalGroupsTest, APayerMovesAtOnceAndStepsDownByTheDay) {
    UseTestRules();
    // Each step pays an amount, or with 0 lets a day pass.
    struct Step {
        float pay;
        int group;
    };
    const std::vector<std::vector<Step>> stories = {
        {{4.99f, 901}},  // 498.99997 cents lie between two groups
        {{1, 11}, {9, 12}, {0, 12}, {0, 11}},
        {{1, 11}, {0, 11}, {0, 11}, {0, 11}, {25, 13}, {0, 13}, {0, 12}, {0, 5}},  // lowered by the average of $13
        {{30, 13}, {0, 13}, {2, 12}},                                              // the longer average is $16
    };
    for (const auto& story : stories) {
        Enter(901);
        for (size_t i = 0; i < story.size(); ++i) {
            story[i].pay > 0 ? Groups().OnPaySuccess(Priced(story[i].pay)) : PassDays(1);
            EXPECT_EQ(Group(), story[i].group) << "story " << &story - stories.data() << ", step " << i;
        }
    }
}

TEST_F(LocalGroupsTest, MissedDaysAreMarkedAndDoNotLowerTheAverage) {
    Groups().OnPaySuccess(Priced(3));
    PassDays(3);
    for (int days : {-1, 1}) PassDays(days);  // a clock that falls back over midnight brings no new day
    EXPECT_EQ(GroupData().lastPayData.Copy(), (std::vector<float>{3, -1, -1}));
    EXPECT_EQ(GroupData().lastPlayRvNum.Count(), 1u);
    EXPECT_EQ(GroupData().judgingData->enterGroupActiveDay, 1);
    Groups().OnPaySuccess(Priced(1.25f));
    EXPECT_EQ(Groups().GetDayAveragePayment(4), 2.12f);
    EXPECT_EQ(Groups().GetDayAveragePayment(3), 1.25f);
    PassDays(100);
    EXPECT_EQ(GroupData().lastPayData.Count(), 30u);

    Groups().SetGroupDebug(901);
    for (int days : {-100, 1}) PassDays(days);  // the clock was ahead when the group was entered
    EXPECT_EQ(GroupData().judgingData->enterGroupActiveDay, 2);
}

TEST_F(LocalGroupsTest, OffersGoByTheLargestOfTheLastTenPayments) {
    auto level = [] { return int(PayLevelModel::Instance().GetCurPayLevelConfig()->id); };
    EXPECT_EQ(level(), 1);
    for (auto [price, expected] : {std::pair{2.99f, 1}, {4.99f, 2}, {0.99f, 2}, {99.99f, 3}}) {
        Groups().OnPaySuccess(Priced(price));
        EXPECT_EQ(level(), expected) << price;
    }
    for (int i = 0; i < 10; ++i) Groups().OnPaySuccess(Priced(0.99f));
    EXPECT_EQ(level(), 1);
}

TEST_F(LocalGroupsTest, TheFirstPurchaseSetsTheSubUserGroupInAnyTimeZone) {
    Clock::UseManual(StartTime, "Asia/Tokyo");
    UserGroupManager& users = UserGroupManager::Instance();
    auto pay = [](int count) {
        SavedCommon().revenueCount = count;
        EventDispatcher::Instance().DispatchEventImmediately(EventEnum::OnIAPItemPaid);
    };
    for (auto [age, type] : {std::pair{24 * Hour, 401},
                             {24 * Hour + 1, 301},
                             {72 * Hour, 302},
                             {96 * Hour, 303},
                             {96 * Hour + 1000, 304}}) {
        SavedHome().adData->subUserGroup = 101;
        SavedCommon().installedAt = Clock::DeviceMs() - age;
        pay(1);
        EXPECT_EQ(users.SubUserGroup(), type);
    }
    SavedCommon().installedAt = Clock::DeviceMs();
    pay(2);
    EXPECT_EQ(users.GetPlatformUserGroupString(), "100_304");
}

TEST_F(LocalGroupsTest, FourDaysWithoutRevenueRaiseTheSubUserGroup) {
    UserGroupManager& users = UserGroupManager::Instance();
    PassDays(3);
    users.UpdateSubUserGroup();
    PassDays(1);
    EXPECT_EQ(users.SubUserGroup(), 101);
    Groups().SetGroupDebug(7);  // has no segment row
    users.UpdateSubUserGroup();
    EXPECT_EQ(users.SubUserGroup(), 101);
    Groups().SetGroupDebug(901);
    users.UpdateSubUserGroup();
    EXPECT_EQ(users.SubUserGroup(), 201);
}

TEST_F(LocalGroupsTest, PlayTimeRestsAfterAVideoEvenAcrossTheBackground) {
    Groups().StartPassInGamePlayTime(/*isReset=*/true);
    Frame(10);
    Groups().PausePassInGamePlayTime(true);
    SavedHome().adData->playRvTodayTime = Clock::DeviceMs();
    GamePlayTimeTracker::Instance().OnPause(true);
    GamePlayTimeTracker::Instance().OnPause(false);
    Frame(Queries().GetCommon()->RvShowPause - 2);
    Frame(3);
    EXPECT_NEAR(Groups().GetPassInGamePlayTime(), 10, 0.01);
    Frame(5);
    EXPECT_NEAR(Groups().GetPassInGamePlayTime(), 15, 0.01);
    EXPECT_EQ(SavedHome().adData->playRvTodayTime, 0);
}

}
