// In which groups the servers put the player, and what follows from it.
#include "framework/Presence.h"
#include "protocol/personas_common.pb.h"
#include "protocol/remote_config.pb.h"
#include "sdk/ServerTest.h"
#include "sdk/account/ABTestManager.h"
#include "sdk/account/AccountManager.h"
#include "sdk/account/ChangeableConfig.h"
#include "sdk/account/PlayerPropertiesManager.h"
#include "sdk/account/UserGroupConfigManager.h"
#include "sdk/storage/records/Common.h"

using namespace Sdk;

namespace {

struct Mobile : MobileServices {
    std::map<std::string, std::string> values;
    void TrackEvent(const std::string&, const TrackingParameters&) override {}
    void ReportProblem(const std::string&) override {}
    void FetchValues(int64_t, Platform::Callback<bool> onEnd) override { onEnd(true); }
    std::string Value(const std::string& key) const override {
        auto found = values.find(key);
        return found == values.end() ? "" : found->second;
    }
};

class GroupsTest : public ServerTest {
protected:
    GroupsTest() { mobile.Use(); }
    void Login() {
        int result = -1;
        AccountManager::Instance().Login(Platform::Unowned([&](bool success) { result = success; }));
        ASSERT_TRUE(Until([&] { return result >= 0; }));
    }
    Mobile mobile;
};

TEST_F(GroupsTest, TestsKeepTheirGroupAndSettingsWhenTheServerNoLongerNamesThem) {
    services.SetDocument(
        "abtests",
        R"({"abtest_config": {"Shop": {"group": "b", "payload": "{\"price\":5}"}, "World": {"group": "1"}}})");
    Login();
    ASSERT_TRUE(Until([] { return SavedCommon().abtests.Count() == 2; }));
    services.SetDocument("abtests", R"({"abtest_config": {"World": {"group": "2", "payload": "x"}}})");
    ABTestManager::Instance().Init();
    ASSERT_TRUE(Until([] { return SavedCommon().abtests.Get("World") == "2"; }));
    EXPECT_EQ(SavedCommon().abtests.Get("Shop"), "b");
    EXPECT_EQ(ABTestManager::Instance().GetConfig("Shop"), "{\"price\":5}");
    EXPECT_EQ(ABTestManager::Instance().GetConfig("World"), "x");
    EXPECT_EQ(ABTestManager::Instance().GetConfig("none"), "");
}

TEST_F(GroupsTest, ConfigurationsOfTheSegmentComeBeforeTheirGroupsAreSaved) {
    Login();
    services.SetDocument("config_ad", "{\"rows\":3}");
    std::string data;
    uint32_t groupThen = 9;
    UserGroupConfigManager::Instance().Request(std::vector<std::string>{"config_ad"},
                                               Platform::Unowned([&](const Protocol::SGetSegmentationConfig* response) {
                                                   data = response ? response->config_data().at("config_ad") : "failed";
                                                   groupThen = SavedCommon().remoteGroupIdDatas.Get("config_ad");
                                               }));
    ASSERT_TRUE(Until([&] { return !data.empty(); }));
    EXPECT_EQ(data, "{\"rows\":3}");
    EXPECT_EQ(groupThen, 0u);
    EXPECT_EQ(SavedCommon().remoteGroupIdDatas.Get("config_ad"), 1u);
}

TEST_F(GroupsTest, TheNextPlayerIsInNoGroupOfTheFormerOne) {
    services.SetDocument("abtests", R"({"abtest_config": {"World": {"group": "2", "payload": "x"}}})");
    auto joinGroups = [] {
        ABTestManager::Instance().Init();
        PlayerPropertiesManager::Instance().Init();
        ChangeableConfig::Instance().SetGroupId("7");
        ASSERT_TRUE(Until([] {
            return !ABTestManager::Instance().GetConfig("World").empty() &&
                   Platform::Preferences::Has("PlayerPropertiesPb");
        }));
    };
    auto expectNone = [] {
        EXPECT_EQ(ABTestManager::Instance().GetConfig("World"), "");
        EXPECT_FALSE(Platform::Preferences::Has("PlayerPropertiesPb"));
        EXPECT_EQ(ChangeableConfig::Instance().GetGroups(), "");
        EXPECT_EQ(ChangeableConfig::Instance().GetGroupsAll(), "");
    };
    Login();
    joinGroups();
    AccountManager::Instance().Clear();
    expectNone();

    // A login can also bring another player unasked.
    Login();
    joinGroups();
    services.SetDocument("abtests", "{}");
    ChangeableConfig::Instance().SetGroupId("");
    SavedCommon().playerId = 5;
    AccountManager::Instance().OnTokenExpire();
    ASSERT_TRUE(Until([] { return SavedCommon().playerId != 5u; }));
    expectNone();
}

TEST_F(GroupsTest, AnOutageOfLoginsIsNotFollowedByManyQuestionsAtOnce) {
    ExpectError("login failed");
    services.Add({.path = "/api/account/login", .times = -1, .status = 503});
    AccountManager::Instance().Login();
    for (int i = 0; i < 12000; ++i) Frame(1 / 60.);
    EXPECT_TRUE(std::ranges::none_of(Platform::Log::Entries(), [](const auto& line) {
        return line.text.find("not login") != line.text.npos;
    })) << "they would fill the log";
    services.ClearFaults();
    ASSERT_TRUE(Until([] { return ABTestManager::Instance().HasAnswer(); }, 1 / 60.));
    for (int i = 0; i < 300; ++i) Frame(1 / 60.);
    EXPECT_EQ(services.CountRequests("/api/abtest"), 1);
}

TEST_F(GroupsTest, AnAnswerThatComesTooLateIsNotForTheNextPlayer) {
    Login();
    services.SetDocument("config_ad", "{\"rows\":3}");
    int answers = 0;
    UserGroupConfigManager::Instance().Request(std::vector<std::string>{"config_ad"},
                                               Platform::Unowned([&](const Protocol::SGetSegmentationConfig* response) {
                                                   EXPECT_FALSE(response);
                                                   answers++;
                                               }));
    Framework::Presence::Instance().End();
    ASSERT_TRUE(Until([&] { return answers == 1; }));
    EXPECT_FALSE(SavedCommon().remoteGroupIdDatas.ContainsKey("config_ad"));
}

TEST_F(GroupsTest, ValuesComeFromOutsideOrFromTheGame) {
    ExpectError("taichi_configs");
    ChangeableConfig& config = ChangeableConfig::Instance();
    mobile.values["title"] = "outside";
    EXPECT_EQ(config.AddChangeableConfig("title", "ours"), "outside");
    EXPECT_EQ(config.AddChangeableConfig("text", "ours"), "ours");
    EXPECT_EQ(config.GetRemoteStringValue("none"), "");

    for (const char* group : {"3", "120", "12", "120", "7"}) config.SetGroupId(group);
    EXPECT_EQ(config.GetGroupsAll(), "3,120,12,7");
    config.SetGroupId("");
    EXPECT_FALSE(config.IsTargetPlayer());

    // Countries that a newer text does not name keep their rows; a damaged text changes nothing.
    auto first = [&] { return config.GetTaichiAC25Config().thresholds.at(0); };
    SavedCommon().country = "us";
    EXPECT_FLOAT_EQ(first(), 0.97f);
    for (const char* text :
         {R"({"US": {"android": {"thresholds": [1]}}, "OTHERS": {"android": {"thresholds": [2]}}})",
          R"({"US": {"android": {"thresholds": [3]}}})", R"({"US": {"android": {"thresholds": [4]}}, "OTHERS": 5})"}) {
        mobile.values["taichi_configs"] = text;
        config.FetchData();
    }
    EXPECT_TRUE(config.hasNewRemoteData);
    EXPECT_FLOAT_EQ(first(), 3);
    SavedCommon().country = "AT";
    EXPECT_FLOAT_EQ(first(), 2);
}

TEST_F(GroupsTest, ACampaignDecidesHowAPlayerIsTreatedUntilHeBuys) {
    Login();
    services.SetDocument("campaigns_group", R"({"summer": 0, "Promo _US": 3, "other": 4})");
    SavedCommon().marketing->campaign = "Summer promo_us 2";
    PlayerPropertiesManager& properties = PlayerPropertiesManager::Instance();
    properties.Init();
    ASSERT_TRUE(Until([&] { return SavedCommon().adsPredictUserGroup == 3; }, 0.5));
    EXPECT_TRUE(properties.IsInitialized());
    EXPECT_EQ(properties.PlayerProperties().player_id(), SavedCommon().playerId);
    EXPECT_EQ(static_cast<int>(properties.GetPlayerPurchaseType()), 3);
    SavedCommon().revenueUSDCents = 499;
    ASSERT_TRUE(Until([&] { return properties.GetPlayerPurchaseType() == PlayerPurchaseType::Paid; }, 0.5));
}

}
