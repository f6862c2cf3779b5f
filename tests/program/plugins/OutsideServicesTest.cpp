#include "ExpectError.h"
#include "PluginTest.h"
#include "platform/core/Clock.h"
#include "platform/data/Preferences.h"
#include "plugins/analytics/AdjustPlugin.h"
#include "plugins/analytics/FirebasePlugin.h"
#include "plugins/services/GooglePlayReviewManager.h"
#include "sdk/api/BIManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/PluginEvents.h"
#include "sdk/native/SableNativeBridge.h"
#include "sdk/storage/records/Common.h"
#include "services/settings/SettingManager.h"

using namespace Game;
using namespace Bridgekit;

namespace {

constexpr const char* sheetWindow = "Device/UIDeviceSheet";

class OutsideServicesTest : public PluginTest {};

struct StartFault {
    const char* command;
    std::vector<const char*> errors;
    const char* remark;  // a line of the log that is not an error
    bool hasAds = true;
};
void PrintTo(const StartFault& fault, std::ostream* out) {
    *out << fault.command;
}
class StartFaultTest : public PluginTest, public testing::WithParamInterface<StartFault> {
protected:
    void StartAndPlay();
};
class StartFaultLong : public StartFaultTest {};

}

void StartFaultTest::StartAndPlay() {
    const StartFault& fault = GetParam();
    StartGame(Network::LocalServers);
    Play(std::string("server ") + fault.command);
    for (const char* error : fault.errors) ExpectError(error);
    RestartGame();
    Play("option board", "drag cell 30 31", "run 1.5", "expect cell 31 = 100004");
    EXPECT_EQ(Show("ad-ready").As<bool>(), fault.hasAds);
    if (!fault.remark) return;
    EXPECT_TRUE(std::ranges::any_of(Log::Entries(Log::Level::Info), [&](const Log::Entry& entry) {
        return entry.text.find(fault.remark) != std::string::npos;
    }));
}

TEST_P(StartFaultTest, TheGameStartsAndPlays) {
    StartAndPlay();
}
TEST_P(StartFaultLong, TheGameStartsAndPlays) {
    StartAndPlay();
}

INSTANTIATE_TEST_SUITE_P(
    Plugins, StartFaultTest,
    testing::Values(StartFault{"plugin-config broken", {"PluginsConfig", "exceptions :"}, nullptr, false},
                    StartFault{"service social throws", {"Facebook初始化失败"}}));

INSTANTIATE_TEST_SUITE_P(
    Plugins, StartFaultLong,
    testing::Values(StartFault{"plugin-config missing",
                               {"file is not exist", "Don't contain the plugin config : MAX", "MAX config is null"},
                               "Load Plugin Config Failed!!",
                               false},
                    StartFault{"service deep-links throws", {"exceptions :"}, nullptr, false},
                    StartFault{"service analytics throws", {"device.analytics has crashed"}},
                    StartFault{"service analytics fails", {"Could not resolve all Firebase dependencies"}},

                    StartFault{"service social fails", {}, "Failed to Initialize Facebook SDK"},
                    StartFault{"service attribution throws", {"Adjust初始化失败"}},
                    StartFault{"service attribution fails", {}, "has not started"},
                    StartFault{"service mediation throws", {}, "存在广告初始化异常", false},
                    StartFault{"service mediation fails", {}, "mediation service has not started", false},
                    StartFault{"service bidding throws", {"header bidding failed"}},
                    StartFault{"service bidding fails", {}, "bidding service has not started"},
                    StartFault{"service ad-info throws", {"[MaxInfoReport] Initialize failed"}},
                    StartFault{"service tuner throws", {"Android Performance Tuner初始化失败"}},
                    StartFault{"service consent throws", {"exceptions :"}},
                    StartFault{"service consent fails", {"UMP: "}},
                    StartFault{"service native throws",
                               {"the native bridge did not start", "resuming the native sound"}},
                    StartFault{"service native fails", {"the native bridge has no activity"}}));

TEST_F(OutsideServicesTest, TheNativeSoundHearsOfAPauseOnce) {
    StartGame();
    App::Pause(true);
    App::Pause(false);
    EXPECT_EQ(Told("native", "pause-sounds"), 1);
    EXPECT_EQ(Told("native", "resume-sounds"), 1);
}

TEST_F(OutsideServicesTest, AdRevenueIsReportedAtItsThresholds) {
    GoToBoard();
    Run(0.5);
    auto pay = [](double dollars) {
        Plugins().firebasePlugin->TrackAdRevenue(dollars, "net", "unit", "here", "INTER");
    };
    pay(0.004), pay(0.004), pay(-1);
    EXPECT_EQ(Told("analytics", "Total_Ads_Revenue_001"), 0);
    EXPECT_EQ(Told("analytics", "event ad_impression"), 3);
    pay(0.004);
    EXPECT_EQ(Told("analytics", "event Total_Ads_Revenue_001 currency=USD value=0.012"), 1);
    EXPECT_EQ(Told("attribution", "fb_content_type=ad_revenue fb_content_id=taichi_3.0 _valueToSum=0.012"), 1);
    EXPECT_EQ(Preferences::GetFloat("taichi_ac_30_ad_revenue", 1), 0);

    // The day's thresholds are 0.26, 0.35, 0.46, 0.64 and 0.97.
    pay(0.34), pay(0.01);
    EXPECT_EQ(Told("analytics", "AdLTV_OneDay"), 2);
    EXPECT_EQ(Told("attribution", "event dev-AdLTV_OneDay_Top40Percent"), 1);
    Clock::Shift(86'400'000);
    pay(0.3);
    EXPECT_EQ(Told("analytics", "AdLTV_OneDay"), 3);
    EXPECT_EQ(Told("analytics", "AdLTV_OneDay_Top50Percent"), 2);
}

TEST_F(OutsideServicesTest, EventsNeedATokenAndTestPurchasesBringNoRevenue) {
    GoToBoard();
    AdjustPlugin& attribution = *Plugins().adjustPlugin;
    attribution.TrackEvent("first_tree", 0, "{}");
    BIManager::Instance().AddThirdPartyTrackingConfig({.eventName = "FirstTree", .adjustEventToken = "tree"});
    attribution.TrackEvent("first_tree", 0, R"({"b": 1, "a": "x"})");
    EXPECT_EQ(Told("attribution", "tree"), 1);
    EXPECT_EQ(Told("attribution", "event tree b=1 a=x"), 1);

    for (const char* isTest : {"true", "false"})
        AttributionService::Find()->TrackEvent(
            "purchase", {{"price", "4.99"}, {"currency", "EUR"}, {"transactionId", isTest}, {"isTest", isTest}});
    EXPECT_EQ(Told("attribution", "event dev-purchase"), 2);
    EXPECT_EQ(Told("attribution", "| revenue"), 1);
    EXPECT_EQ(Told("attribution", "| revenue 4.99 EUR false"), 1);

    for (const char* invitation : {"server attribution Invite abc", "server attribution Invite"})
        Play(invitation, "run 0.3");
    EXPECT_EQ(attribution.GetInviteCode(), "abc");
}

TEST_F(OutsideServicesTest, TheServicesLearnWhoPlaysAndThePlayerWhereFrom) {
    StartOnline();
    Run(16);
    const StorageCommon& common = SavedCommon();
    EXPECT_EQ(Told("analytics", Format("-user {0}", common.playerId)), 2);
    EXPECT_FALSE(common.firebaseInstanceId.empty());
    EXPECT_EQ(AttributionService::Find()->GetSource().network, "Organic");
    EXPECT_EQ(Told("native", "initialize [interstitial-unit] [rewarded-unit]"), 1);

    SettingManager::SetSoundClose(true);
    EXPECT_EQ(SableNativeBridge::PlaySound("pop", /*loop=*/false), -1);
    EXPECT_EQ(Told("native", "play-sound"), 0);
}

TEST_F(OutsideServicesTest, OnlyADeepLinkWithAQueryIsKept) {
    GoToBoard();
    std::string routes;
    EventManager::Subscribe<DeepLinkEvent>(Unowned([&](const DeepLinkEvent& link) { routes += '/' + link.route; }));
    Play("server deep-link orchard://open?route=gate&id=7", "server deep-link orchard://open", "run 0.5");
    EXPECT_EQ(Preferences::GetText("DeepLinkRawQueryString"), "route=gate&id=7");
    Play("server dynamic-link https://orchard.example/?route=pond", "server deferred-link orchard://open?route=hill",
         "run 0.5");
    EXPECT_EQ(routes, "/gate/pond/hill");
}

TEST_F(OutsideServicesTest, TheConsentFormShowsUntilItIsAnswered) {
    GoToBoard();
    Play("server consent-required on");
    RestartGame();
    Play(std::string("until window ") + sheetWindow, "run 0.5");
    Tap(sheetWindow, "Root/Accept");
    Run(1);
    EXPECT_EQ(Told("consent", "load"), 2);
    EXPECT_EQ(Told("consent", "show"), 1);
    RestartGame();
    Run(1);
    EXPECT_EQ(Told("consent", "load"), 1);
    EXPECT_FALSE(IsOpen(sheetWindow));
}

TEST_F(OutsideServicesTest, TheConsentFormCanBeReadBeforeTheGameHasLoaded) {
    Launch();
    Play("server consent-required on", std::string("until window ") + sheetWindow, "expect texts has I agree");
}

TEST_F(OutsideServicesTest, OnePreparationServesOneReview) {
    GoToBoard();
    GooglePlayReviewManager& review = GooglePlayReviewManager::Instance();
    review.Prepare();
    review.OpenReview();
    Run(0.5);
    review.OpenReview();
    Run(0.5);
    Tap(sheetWindow, "Root/Decline");
    Run(0.5);
    review.OpenReview();
    EXPECT_EQ(Told("review", "launch"), 1);
    EXPECT_EQ(Errors(), 2u);
}
