#include <filesystem>
#include <stdexcept>

#include "../../program/plugins/PluginTest.h"
#include "ExpectError.h"
#include "ads/inhouse/UaInfoReportCallback.h"
#include "ads/inhouse/UaSdk.h"
#include "ads/inhouse/UaSdkCallbacks.h"
#include "ads/inhouse/UaSdkWebViewUtility.h"
#include "debug/servers/LocalServers.h"
#include "framework/Feature.h"
#include "local/Services.h"
#include "platform/data/Files.h"
#include "platform/device/DeviceSystem.h"
#include "platform/device/services/Attribution.h"
#include "plugins/ads/AdsEventDispatcher.h"
#include "protocol/common.pb.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"

using namespace Game;
using namespace Bridgekit;
using namespace Brightwell::Ad::UA;

namespace {

constexpr const char *spot = "Device/UIAdSpot", *adRoute = "/api/ua/get_advertisement";

class InHouseAdsTest : public PluginTest {
protected:
    // The game's ad rules load no interstitials for this player, so every load is the test's own.
    InHouseAdsTest() {
        Feature::Create("NoAds").OnInit([] { SavedHome().shopData->gotNoAds = true; });
    }
    static Local::Services& Server() { return LocalServers::Get(); }
    static int AdRequests() {
        return Server().CountRequests(adRoute) - Server().CountRequests(adRoute + std::string("_"));
    }
    static WebView& View() { return *UaSdkWebViewUtility::Instance().CurrentWebView; }

    // The server has one ad, whose video is 8 seconds long.
    void StartWithOneAd() {
        StartOnline();
        Server().SetDocument("advertisement", R"({"advertisement": [{"ad_id": "clocks", "ad_revenue": 0.5,
            "ad_url": "/videos/clocks.json", "extra_data": {"model_id": "m"},
            "adjust_view_url": "/track/view/clocks", "adjust_click_url": "/track/click/clocks"}]})");
        Play("server ad-splitter 1");
    }
    void StartVideo() {
        Play("until in-house-ready = true", "run 0.1");
        Ads().PlayReward(Record(), "here");
    }
    void CloseAfter(double seconds) {
        Run(seconds);
        Tap(spot, "Bar/Close");
        Run(0.2);
    }
};

}

TEST_F(InHouseAdsTest, AnAdIsDownloadedCachedPlayedAndReported) {
    StartWithOneAd();
    StartVideo();
    const std::string video = Utils::GetMD5Hash(Server().GameAddress() + "/videos/clocks.json") + ".mp4";
    EXPECT_EQ(Files::List(UaSdk::OutputPath()),
              (std::vector<std::string>{"player.min.css", "player.min.js", "video_player.html", "videos/" + video}));
    Play("run 4", "back", "pause", "run 10", "resume");
    Tap(spot, "Film/Visit");
    CloseAfter(4.5);
    EXPECT_EQ(outcomes, Outcomes{true});
    EXPECT_FALSE(Show("ad-showing").As<bool>());

    EXPECT_EQ(Told("web-view", "playVideo('videos/" + video + "', 30, false, '"), 1);
    EXPECT_EQ(Told("web-view", "OnApplicationPause("), 2);
    EXPECT_EQ(Server().CountRequests("/track/view/clocks"), 1);
    EXPECT_EQ(Told("native", "activity android.intent.action.VIEW market://details?id=clocks"), 1);
    EXPECT_EQ(Told("social", "event AdClick 1 ad_type=Rewarded"), 1);
    for (const char* event : {"ua_loaded", "ua_event1", "ua_impression", "ua_clicked"})
        EXPECT_EQ(Told("attribution", Format("event dev-{0} name=UA", event)), 1) << event;
    EXPECT_EQ(Told("attribution", R"(extra_data={"model_id":"m","predict_model_id":"",)"), 4);

    StartVideo();
    Play("pause", "run 10", "resume");
    CloseAfter(7);
    EXPECT_EQ(outcomes, (Outcomes{true, false})) << "the second one was broken off";
    EXPECT_EQ(Server().CountRequests("/videos/"), 1);
}

TEST_F(InHouseAdsTest, APlayThatCannotEndByItselfStillHasOneOutcome) {
    StartWithOneAd();
    const struct {
        const char* name;
        std::function<void()> spoil;
        double seconds = 0.5;
    } cases[] = {{"the page fails to load", [this] { Play("server service web-view fails"); }},
                 {"the page hangs", [this] { Play("server service web-view throws"); }, 10.5},
                 {"the video is damaged",
                  [] {
                      const std::string folder = UaSdk::VideoOutputPath();
                      Files::Write(Files::Join(folder, Files::List(folder).at(0)), "<html>");
                  }},
                 {"the system takes the view",
                  [this] {
                      Run(1);
                      View().onCloseRequest();
                  }},
                 {"a foreign page claims the reward", [this] {
                      Run(1);
                      View().onMessage({"https://example.org", "OnUASdkAdsRewarded"});
                      View().Load(Server().GameAddress() + "/pictures/lane.jpg");
                  }}};
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        Play("server service web-view well");
        outcomes.clear();
        StartVideo();
        test.spoil();
        Run(test.seconds);
        EXPECT_EQ(outcomes, Outcomes{false});
        EXPECT_FALSE(IsOpen(spot));
    }
}

TEST_F(InHouseAdsTest, AnInterstitialWaitsForTheVideoAndCountsOnlyIfItAppears) {
    StartWithOneAd();
    Ads().HandleLoad(AD_Type::Interstitial);
    Run(5);
    StartVideo();
    Run(8.5);
    Ads().PlayInterstitial(Record(), "there");
    CloseAfter(0.7);
    EXPECT_EQ(outcomes, (Outcomes{false, true}));

    Ads().PlayInterstitial(Record(), "there");
    CloseAfter(1);
    EXPECT_EQ(Told("web-view", ".mp4', 5, false"), 1);
    Play("run 5", "server service web-view fails");
    Ads().PlayInterstitial(Record(), "there");
    Run(0.3);
    EXPECT_EQ(outcomes, (Outcomes{false, true, true, false}));
}

TEST_F(InHouseAdsTest, AnAdThatNeverAppearedLeavesItsVideoToAnotherReadyAd) {
    StartWithOneAd();
    Ads().HandleLoad(AD_Type::Interstitial);
    Play("run 5", "server service web-view fails");
    StartVideo();
    Play("run 0.3", "server service web-view well");
    Ads().PlayInterstitial(Record(), "there");
    CloseAfter(5.5);
    EXPECT_EQ(outcomes, (Outcomes{false, true}));
    EXPECT_EQ(Server().CountRequests("/videos/"), 2) << "the next ad does not trust the file";
}

TEST_F(InHouseAdsTest, TheSplitterSharesThePlaysOfTheShippedAds) {
    StartOnline();
    const struct {
        double rate;
        int plays, least, most;
    } cases[] = {{1, 3, 3, 3}, {0.5, 12, 3, 9}, {0, 3, 0, 0}};
    for (const auto& test : cases) {
        Play(Format("server ad-splitter {0}", test.rate));
        const int before = Server().CountRequests("/track/view/");
        outcomes.clear();
        for (int i = 0; i < test.plays; ++i) {
            if (test.rate > 0) Play("until in-house-ready = true");
            Run(1);
            Ads().PlayReward(Record(), "here");
            CloseAfter(0.7);
        }
        const int played = Server().CountRequests("/track/view/") - before;
        EXPECT_TRUE(played >= test.least && played <= test.most) << played << " at " << test.rate;
        EXPECT_EQ(outcomes, Outcomes(test.plays, false));
    }
}

TEST_F(InHouseAdsTest, FailedRequestsAndDownloadsAreRetriedAtTheirPace) {
    StartWithOneAd();
    StartVideo();
    Server().SetDocument("advertisement", R"({"advertisement": [{"ad_url": "/videos/missing.json"}]})");
    CloseAfter(0.7);
    Run(19);
    EXPECT_EQ(Server().CountRequests("/videos/missing"), 4);
    Server().Add({.path = adRoute, .times = 2, .error = 1});
    std::vector<int> seconds;  // at which the client asks again
    for (int second = 0; second < 20; ++second) {
        const int before = AdRequests();
        Run(1);
        if (AdRequests() > before) seconds.push_back(second);
    }
    ASSERT_EQ(seconds.size(), 3u) << testing::PrintToString(seconds);
    EXPECT_EQ(seconds[1] - seconds[0], 4);
    EXPECT_EQ(seconds[2] - seconds[1], 6);
}

TEST_F(InHouseAdsTest, AFullCacheLosesItsOldestVideos) {
    namespace fs = std::filesystem;
    Launch();
    auto put = [](const char* name, uint64_t size, int hoursOld) {
        const std::string path = Files::Join(UaSdk::VideoOutputPath(), name);
        Files::Write(path, "");
        fs::resize_file(path, size);
        fs::last_write_time(path, fs::file_time_type::clock::now() - std::chrono::hours(hoursOld));
    };
    constexpr uint64_t quarter = UaSdk::VideoOutputDirectorySizeLimitation / 4;
    put("a", quarter, 1);
    put("b", quarter, 3);
    put("folder/c", quarter, 9);
    put("d", quarter - 1, 2);
    UaSdk::CheckAndCleanAdsDirectory();
    EXPECT_EQ(Files::List(UaSdk::VideoOutputPath()).size(), 4u);
    put("d", quarter, 2);
    UaSdk::CheckAndCleanAdsDirectory();
    EXPECT_EQ(Files::List(UaSdk::VideoOutputPath()), (std::vector<std::string>{"a", "folder/c"}));
}

TEST_F(InHouseAdsTest, LinksGetTheirIdsAndStoreLinksLeaveTheView) {
    StartGame();
    const UaSdk& client = UaSdk::Instance();
    EXPECT_TRUE(
        client.AppendAdvertisingParameters("x", "7").starts_with("x?adid=" + Attribution::Get().GetAdid() + "&"));
    EXPECT_EQ(client.AppendAdvertisingParameters("x?gps_adid=1", "7"), "x?gps_adid=1&label=7");

    const std::string store = "https://play.google.com/store/apps/details?id=a";
    auto loads = [this](const std::string& link, Protocol::Platform platform) {
        const bool result = UaSdkWebViewUtility::Instance().FilterNavigation(link, platform);
        Run(0.05);
        return result;
    };
    EXPECT_TRUE(loads(store, Protocol::PLATFORM_IOS));
    EXPECT_FALSE(loads("https://apps.apple.com/app/1", Protocol::PLATFORM_IOS));
    EXPECT_TRUE(loads("https://example.org", Protocol::PLATFORM_GOOGLE));
    EXPECT_FALSE(loads(store, Protocol::PLATFORM_GOOGLE));
    EXPECT_EQ(Told("native", "market://details?id=a com.android.vending"), 1);
    ExpectError("JumpToGooglePlay failed");
    Play("server service native fails");
    EXPECT_FALSE(loads(store, Protocol::PLATFORM_GOOGLE));
    EXPECT_EQ(DeviceSystem::LastAddress(), store);
}

TEST_F(InHouseAdsTest, AnEventReachesItsListenersOfThatMomentUntilOneThrows) {
    StartGame();
    UaSdkCallbacks& hub = UaSdkCallbacks::Instance();
    std::string heard;
    auto listener = [&](char name) -> UaSdkCallbacks::AdEvent::Handler {
        return Unowned([&heard, name](const std::string& unitId, const UaAdInfo&) {
            heard += name + unitId;
            if (unitId == "!") throw std::runtime_error("on purpose");
        });
    };
    const auto first = listener('a');
    hub.Banner.OnAdClickedEvent.Add(first);
    hub.ForwardEvent("OnBannerAdClickedEvent", {{"AdUnitIdentifier", "1"}});
    hub.Banner.OnAdClickedEvent.Add(listener('b'));
    hub.ForwardEvent("OnBannerAdClickedEvent", {{"AdUnitIdentifier", "!"}});
    hub.Banner.OnAdClickedEvent.Remove(first);
    hub.ForwardEvent("OnBannerAdClickedEvent", {{"AdUnitIdentifier", "3"}});
    EXPECT_EQ(heard, "");
    ExpectError("Caught exception in publisher event: OnBannerAdClickedEvent");
    Run(0.05);
    EXPECT_EQ(heard, "a1a!b3");

    ExpectError("an ad's extra data");
    EXPECT_TRUE(UaInfoReportCallback::Convert("Rewarded", UaAdInfo()).ends_with(R"("extra_data":{}})"));
    EXPECT_TRUE(UaInfoReportCallback::Convert("Rewarded", UaAdInfo(UaProperties{{"ExtraData", "{"}}))
                    .ends_with(R"("instance_id":""})"));
}
