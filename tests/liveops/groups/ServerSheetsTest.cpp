
#include "AdGroupsTest.h"
#include "debug/servers/LocalServers.h"
#include "framework/MyGame.h"
#include "liveops/groups/hub/ConfigHubManager.h"
#include "liveops/groups/sheets/AdLocalConfigManager.h"
#include "liveops/groups/sheets/ServerSheets.h"
#include "local/Services.h"
#include "platform/data/Preferences.h"

namespace Game {

namespace {

constexpr std::string_view AdModule = AdConfigManager::guid;

CacheGroup Answered(int group, int version, const char* data = "{}") {
    CacheGroup answer;
    answer.metaData = MetaData::Of(version, version, group);
    answer.JsonData = data;
    return answer;
}

int CountLogLines(const std::string& log) {
    return static_cast<int>(std::ranges::count_if(
        Log::Entries(), [&](const Log::Entry& entry) { return entry.text.find(log) != std::string::npos; }));
}

}

class ServerSheetsTest : public AdGroupsTest {
protected:
    // Runs frames, without moving the clock far, until the server has answered.
    template <class Condition>
    static bool Until(Condition condition) {
        for (int frame = 0; frame < 30'000 && !condition(); ++frame) Frame(0.001);
        return condition();
    }
    void StartOnline() {
        StartGame(Network::LocalServers);
        ASSERT_TRUE(Until([] {
            return AdServerSheets.IsCached() && AdLocalServerSheets.IsCached() && GroupData().lastLoginTime != 0 &&
                   UserGroupManager::Instance().UserGroup() == 1;
        }));
    }
    static size_t VideoRows() { return AdConfigManager::Instance().GetConfig<Ad::RVAd>().Count(); }
};

TEST_F(ServerSheetsTest, TheServersGroupAndSheetsAreThereAtTheNextStart) {
    StartOnline();
    EXPECT_EQ(ConfigHubManager::Instance().GetStatusInfo().at("config_ad"), "1");
    EXPECT_EQ(SavedHome().adData->userGroup, 100);  // is set only once
    EXPECT_EQ(Preferences::GetText("ConfigHub_config_ad").find("GroupId"), std::string::npos);
    RestartGame();
    EXPECT_EQ(ConfigHubManager::Instance().GetGroupIdSpecified(AdModule), 1);
    EXPECT_TRUE(AdLocalConfigManager::Instance().ConfigFromRemote);
    EXPECT_EQ(Queries().GetCommonID(), 901);
}

TEST_F(ServerSheetsTest, TheNextPlayerDoesNotEnterByTheFormerOnesGroup) {
    StartOnline();
    ASSERT_EQ(UserGroupManager::Instance().UserGroup(), 1);
    MyGame::Instance().NotifyPlayerChanged();
    EXPECT_EQ(UserGroupManager::Instance().UserGroup(), 100);
}

TEST_F(ServerSheetsTest, AnUnreadableSheetCostsNothingNowOrAtTheNextStart) {
    ExpectError("is no list of rows");
    StartOnline();
    const size_t videos = VideoRows();
    JsonValue sheets = Parsed(AdServerSheets.ReadCache());
    sheets.Set("rvad", Parsed(R"({"oops": 1})"));
    sheets.Set("global", Parsed(R"([{"Product_MaxNum": 44}])"));
    LocalServers::Get().SetDocument(AdServerSheets.Route(), WriteJson(sheets));
    Frame(61);  // the first refresh
    ASSERT_TRUE(Until([] { return Queries().GetGlobal()->Product_MaxNum == 44; }));
    EXPECT_EQ(VideoRows(), videos);
    EXPECT_EQ(CountLogLines("ex the ad sheet rvad"), 1);

    AdConfigManager fresh;
    fresh.InitLocalConfig();
    EXPECT_EQ(fresh.GetConfig<Ad::RVAd>().Count(), videos);
    EXPECT_EQ(fresh.GetConfig<Ad::Global>()[0].Product_MaxNum, 44);
}

// One list has lost its brackets. Without its row, the placement could be watched without end.
TEST_F(ServerSheetsTest, OneUnreadableRowRefusesTheServersSheet) {
    ExpectError("does not fit");
    ExpectError("is no list of rows");
    StartGame();
    const size_t videos = VideoRows();
    ASSERT_GT(videos, 1u);
    const std::string text = R"({"rvad": [{"Id": 1}, {"Id": 2, "SubUserGroup": "101,201"}],
        "global": [{"Product_MaxNum": 44}], "bonus": null, "common": null, "interstitialad": null})";
    UseSheets(text);
    EXPECT_EQ(VideoRows(), videos);
    EXPECT_EQ(Queries().GetGlobal()->Product_MaxNum, 44);

    AdServerSheets.WriteCache(text);
    AdConfigManager fresh;
    fresh.InitLocalConfig();
    EXPECT_EQ(fresh.GetConfig<Ad::RVAd>().Count(), videos);
    EXPECT_EQ(fresh.GetConfig<Ad::Global>()[0].Product_MaxNum, 44);
}

TEST_F(ServerSheetsTest, ThePlayerKeepsTheirSegmentWhenNewSheetsHaveLostIt) {
    ExpectError("has no row for the player's group");
    StartOnline();
    const std::string good = AdServerSheets.ReadCache();
    for (const char* segments : {"[]", R"([{"Id": 902, "UserTypeId": 902}])"}) {
        JsonValue sheets = Parsed(good);
        sheets.Set("common", Parsed(segments));
        const std::string text = WriteJson(sheets);
        LocalServers::Get().SetDocument(AdServerSheets.Route(), text);
        AdConfigManager::Instance().InitServerConfig();
        ASSERT_TRUE(Until([&] { return AdServerSheets.ReadCache() == text; }));
        EXPECT_EQ(Queries().GetCommonID(), 901) << segments;

        AdConfigManager fresh;
        fresh.InitLocalConfig();
        EXPECT_TRUE(fresh.GetConfig<Ad::Common>().Find(901)) << segments;
    }
}

// The server has replaced group 901 by 950, and has lost 902.
TEST_F(ServerSheetsTest, WhoeverComesToAnotherGroupHasItsSegment) {
    ExpectError("has no row for the player's group");
    StartOnline();
    JsonValue sheets = Parsed(AdServerSheets.ReadCache());
    sheets.Set("common", Parsed(R"([{"Id": 950, "UserTypeId": 950}])"));
    const std::string text = WriteJson(sheets);
    LocalServers::Get().SetDocument(AdServerSheets.Route(), text);
    AdConfigManager::Instance().InitServerConfig();
    ASSERT_TRUE(Until([&] { return AdServerSheets.ReadCache() == text; }));

    AdLocalConfigHandle::Instance().SetGroupDebug(950);
    EXPECT_TRUE(Queries().GetCommonByUserTypeId());
    GroupData().curGroup = 902;  // the next player's
    MyGame::Instance().Load(LoadStep::NewPlayer, LoadStep::NewPlayer);
    EXPECT_TRUE(Queries().GetCommonByUserTypeId());
}

TEST_F(ServerSheetsTest, TheRefreshComesAfterAMinuteAndThenEveryTwenty) {
    ExpectError("is no list of rows");
    StartOnline();
    Play("server broken-ad-sheet global");
    const std::string good = AdServerSheets.ReadCache();
    ConfigHubManager::Instance().DebugClearAllL1();
    ConfigHubManager::Instance().LoadConfig(AdModule);
    Frame(61);
    ASSERT_TRUE(Until([&] { return AdServerSheets.ReadCache() != good; }));
    // The refresh hands over the group without caching it.
    ASSERT_TRUE(Until([] { return UserGroupManager::Instance().UserGroup() == 1; }));
    EXPECT_EQ(ConfigHubManager::Instance().GetGroupIdSpecified(AdModule), -1);

    Play("server well");
    for (int check = 0; check < 19; ++check) Frame(61);
    EXPECT_NE(AdServerSheets.ReadCache(), good);
    Frame(61);
    EXPECT_TRUE(Until([&] { return AdServerSheets.ReadCache() == good; }));
}

TEST_F(ServerSheetsTest, BrokenGroupRulesDoNotDisplaceTheLastGoodOnes) {
    StartOnline();
    const std::string good = AdLocalServerSheets.ReadCache();
    const auto* before = AdLocalConfigManager::Instance().UserTypeConfigList.First();
    LocalServers::Get().SetDocument(AdLocalServerSheets.Route(), R"({"campaigninto": []})");
    Groups().InitServerConfig();
    ASSERT_TRUE(Until([&] { return AdLocalConfigManager::Instance().UserTypeConfigList.First() != before; }));
    EXPECT_TRUE(AdLocalConfigManager::Instance().ConfigFromRemote);
    EXPECT_EQ(AdLocalServerSheets.ReadCache(), good);
}

TEST_F(ServerSheetsTest, AnIncompleteCacheGivesWayToTheBuiltInSheets) {
    ExpectError("缓存数据有误");
    StartGame();
    AdServerSheets.WriteCache(R"({"bonus": [], "Common": [], "rvad": [], "interstitialad": [], "global": []})");
    RestartGame();
    EXPECT_EQ(Queries().GetCommonID(), 901);
    EXPECT_GT(VideoRows(), 0u);
}

TEST_F(ServerSheetsTest, TheHubCachesOnlyUsableAnswers) {
    StartGame();
    using enum ConfigHubCache::Origin;
    struct Case {
        CacheGroup answer;
        ConfigHubCache::Origin origin;
        bool isStored;
        int assigned;
    };
    for (const Case& c : {Case{Answered(5, 28), Assigned, true, 5},
                          {Answered(6, 26), Assigned, false, 5},
                          {Answered(6, 27, ""), Assigned, false, 5},
                          {Answered(6, 27), Requested, true, 5},
                          {Answered(6, 27), Assigned, true, 6},
                          {Answered(5, 27), Assigned, false, 6}}) {
        EXPECT_EQ(ConfigHubCache().Update("test", c.answer, 27, c.origin), c.isStored) << c.answer.ToString();
        EXPECT_EQ(ConfigHubCache().FindGroup("test", -1, 27)->metaData.GroupId, c.assigned) << c.answer.ToString();
    }
    EXPECT_FALSE(ConfigHubCache().FindGroup("test", -1, 28));
    EXPECT_FALSE(Preferences::Has("ConfigHub_test"));  // one outdated group clears the whole entry
}

TEST_F(ServerSheetsTest, APinnedGroupHoldsUntilItExpires) {
    StartGame();
    auto assign = [](int group) {
        ConfigHubCache().Update(AdModule, Answered(group, 27), 27, ConfigHubCache::Origin::Assigned);
    };
    auto group = [] { return UserGroupManager::Instance().UserGroup(); };
    assign(5);
    RestartGame();
    AdConfigManager::Instance().GetConfig<Ad::Common>(CacheOperate::UseCache, Hour);
    assign(6);
    RestartGame();
    EXPECT_EQ(group(), 5);
    EXPECT_TRUE(AdConfigManager::Instance().IsGroupIdChanged());

    Clock::Shift(2 * Hour);
    ConfigHubManager::Instance().LoadConfig(AdModule);
    EXPECT_EQ(group(), 6);
    EXPECT_TRUE(SavedCommon().configHub.IsEmpty());

    AdConfigManager::Instance().GetConfig<Ad::Common>(CacheOperate::UpdateCache);
    Clock::Shift(1000 * Day);
    EXPECT_EQ(AdConfigManager::Instance().GetCacheGroupId(), 6);
    ConfigHubManager::Instance().DebugClearAllL1();
    AdConfigManager::Instance().Init();  // neither the cache nor the built-in rules know group 6
    EXPECT_EQ(AdConfigManager::Instance().GetCacheGroupId(), -1);
}

}
