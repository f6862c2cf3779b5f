#include "../../plugins/FakeAds.h"
#include "ExpectError.h"
#include "PluginTest.h"
#include "debug/servers/LocalServers.h"
#include "framework/Feature.h"
#include "local/Services.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "platform/input/Input.h"
#include "plugins/ads/AdConfig.h"
#include "plugins/ads/AdsEventDispatcher.h"
#include "plugins/config/PluginsInfoManager.h"
#include "sdk/core/EncryptDecrypt.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"
#include "ui/windows/UIManager.h"

using namespace Game;
using namespace Bridgekit;

namespace {

constexpr const char* spotWindow = "Device/UIAdSpot";

struct PauseWatcher : Component {
    void OnPause(bool paused) override { signals.push_back(paused); }
    std::vector<bool> signals;
};

// Has a banner unit, and weights for two networks.
struct WiderConfig : Framework::SubSystem, IInitable, PluginsConfigResource {
    void Init() override { Use(); }
    std::optional<std::string> Read() const override {
        return EncryptDecrypt::Encrypt(R"({"m_Map": {
            "MAX": {"SDKKey": "k", "AndroidRewardedPlacementsWithEcpmFloor": [{"key": "r"}],
                    "AndroidInterstitialPlacementsWithEcpmFloor": [{"key": "i"}],
                    "AndroidBannerPlacementsWithEcpmFloor": [{"key": "b"}]},
            "APS": {"GoogleBannerSlotId": "slot"},
            "Tapjoy": {"adsWeight": 7},
            "Admob": {"interstitialWeight": 50,
                      "AndroidInterstitialPlacementsWithEcpmFloor": [{"key": "p", "value": "1.5"}]}}})");
    }
};

class AdPlayTest : public PluginTest {
protected:
    // The game's ad rules load no interstitials for this player, so every load is the test's own.
    AdPlayTest() {
        Feature::Create("NoAds").OnInit([] { SavedHome().shopData->gotNoAds = true; });
    }
    // The fake comes later in the order, and so takes the real provider's place.
    void StartWithInHouse() {
        Feature::Create("InHouse").Add(
            AdsProviderRow{AdsProviderOrder::Mediation, "UA", Unowned([this] { return inHouse; })});
        StartOnline();
    }
    static AdsUnitPtr Offer(const char* plugin, double revenue, int error = 0) {
        auto unit = std::make_shared<AdsUnitDefine>(
            AdsUnitDefine{.m_PluginName = plugin, .m_Type = AD_Type::RewardVideo, .m_EcpmFloor = revenue});
        const SDKError result{error};
        Plugins().m_AdsDispather->ProcessAdsLoaded(unit, &result);
        return unit;
    }
    // Publishes a setting and lets the manager fetch it.
    void Publish(const char* document, const std::string& json) {
        LocalServers::Get().SetDocument(document, json);
        Ads().Update(300);
        Run(0.5);
    }
    void LoadInterstitial() {
        Ads().HandleLoad(AD_Type::Interstitial);
        Run(1.5);
        ASSERT_TRUE(Ads().IsInterstitialReady());
    }

    const std::shared_ptr<FakeAds> inHouse = std::make_shared<FakeAds>();
};

}

TEST_F(AdPlayTest, EveryPlayHasOneOutcomeAndTheNextAdLoads) {
    StartOnline();
    const struct {
        const char* behaviour;
        bool rewarded, shown;
    } cases[] = {{"watch", true, true},
                 {"skip", false, true},
                 {"expired", false, false},
                 {"fail", false, false},
                 {"no-fill", false, false}};
    for (const auto& test : cases) {
        SCOPED_TRACE(test.behaviour);
        Play("server ads watch", "until ad-ready = true");
        LoadInterstitial();
        Play(std::string("server ads ") + test.behaviour);
        outcomes.clear();
        Ads().PlayReward(Record(), "here");
        EXPECT_TRUE(outcomes.empty());
        Run(0.4);
        Ads().PlayInterstitial(Record(), "there");
        Run(0.4);
        EXPECT_EQ(outcomes, (Outcomes{test.rewarded, test.shown}));
    }
    Ads().PlayReward(Record(), "here");
    Ads().PlayInterstitial(Record(), "there");
    Run(0.1);
    EXPECT_EQ(outcomes, Outcomes(4, false)) << "with nothing loaded";
}

TEST_F(AdPlayTest, TheSpotPaysOnlyAtItsEndAndStandsStillInTheBackground) {
    StartOnline();
    auto& watcher = *Node::Create("Watcher", &root)->Attach<PauseWatcher>();
    InputLock lock(&watcher, "the game waits for the ad");
    Ads().PlayReward(Record(), "here");
    Play("run 3", "back", "pause", "run 10", "resume", "run 1");
    EXPECT_EQ(watcher.signals, Outcomes{true}) << "the ad still covers the game";
    Tap(spotWindow, "Bar/Close");
    Run(0.1);
    EXPECT_EQ(outcomes, Outcomes{false});
    EXPECT_EQ(watcher.signals, (Outcomes{true, false}));
    EXPECT_TRUE(Input::IsLocked());

    Play("until ad-ready = true");
    Ads().PlayReward(Record(), "here");
    Run(6.5);
    Tap(spotWindow, "Film/Visit");
    Tap(spotWindow, "Bar/Close");
    Run(0.1);
    EXPECT_EQ(outcomes, (Outcomes{false, true}));
    EXPECT_EQ(Told("social", "event AdClick 1 ad_type=Rewarded"), 1);
    EXPECT_EQ(Told("attribution", "event dev-ua_clicked"), 1);
}

TEST_F(AdPlayTest, RequestsDuringAVideoFailAndLeaveItsRewardAlone) {
    StartOnline();
    LoadInterstitial();
    bool earned = false;
    Ads().PlayReward(Unowned([&](bool success) { earned = success; }), "here");
    Run(6.5);
    Offer("MAX", 1);
    Run(0.3);
    Ads().PlayReward(Record(), "here");
    Ads().PlayInterstitial(Record(), "there");
    Run(0.5);
    EXPECT_EQ(outcomes, (Outcomes{false, false}));
    UIManager::Instance().CloseAllWindows();
    Run(0.1);
    EXPECT_TRUE(earned);
}

TEST_F(AdPlayTest, ACallbackMayStartTheNextAd) {
    StartWithInHouse();
    Publish("advertisement_splitter", R"({"rate": 2})");
    const AdsUnitPtr first = Offer("UA", 5), second = Offer("UA", 4);
    Ads().PlayReward(Unowned([this](bool) { Ads().PlayReward(Record(), "again"); }), "here");
    for (const AdsUnitPtr& unit : {first, second}) {
        unit->m_Need_Reward = unit == second;
        Plugins().m_AdsDispather->ProcessAdsWatched(unit);
        Plugins().m_AdsDispather->ProcessAdsWatched(unit);
        Run(0.1);
    }
    EXPECT_EQ(outcomes, Outcomes{true});
}

TEST_F(AdPlayTest, TheSplitterGivesTheInHouseNetworkItsShare) {
    StartWithInHouse();
    Play("server ads expired");  // no mediation ad really starts
    constexpr int plays = 200;
    const struct {
        double rate;
        int least, most;
    } cases[] = {{0, 0, 0}, {0.5, 80, 120}, {1, plays, plays}};
    for (const auto& test : cases) {
        Publish("advertisement_splitter", Format(R"({{"rate": {0}}})", test.rate));
        inHouse->calls.clear();
        for (int i = 0; i < plays; ++i) {
            Offer("UA", 5);
            Offer("MAX", 2);
            Ads().PlayReward(nullptr, "here");
        }
        const auto played = std::ranges::count(inHouse->calls, "play");
        EXPECT_TRUE(played >= test.least && played <= test.most) << played << " at " << test.rate;
    }
}

TEST_F(AdPlayTest, OnlyUnitsAboveTheFloorAndOfEnabledProvidersPlay) {
    StartWithInHouse();
    Publish("advertisement_bidding_setting", R"({"no_op_ecpm_floor": 1})");
    Offer("UA", 9, Constants::kErrorUnknown);
    Offer("UA", 5, Constants::kErrorDelayed);
    EXPECT_EQ(Ads().RewardVideoStatus(), "UA | 5 | 0\nMAX | 0.012 | 0\n");
    EXPECT_FALSE(Ads().IsRewardReady()) << "the splitter is off";
    Publish("advertisement_splitter", R"({"rate": 1})");
    EXPECT_TRUE(Ads().IsRewardReady());

    Ads().DisablePlugin("UA");
    Ads().PlayReward(Record(), "here");
    Run(0.1);
    EXPECT_EQ(outcomes, Outcomes{false});
    EXPECT_EQ(Ads().RewardBufferCount(), 1);
    EXPECT_EQ(Told("attribution", "event dev-ua_event1 name=None"), 1);
    Ads().EnablePlugin("UA");
    EXPECT_EQ(inHouse->calls, (std::vector<std::string>{"load Interstitial", "load RewardVideo"}));
}

TEST_F(AdPlayTest, TheServerDiscardsFourUnitsInARowAtMost) {
    StartOnline();
    LocalServers::Get().SetDocument("advertisement_bidding",
                                    R"({"is_discard": true, "extra_data": {"model_id": "m"}})");
    Publish("advertisement_bidding_setting", R"({"is_open": true, "reload_delay": 500})");
    Ads().HandleLoad(AD_Type::Interstitial);
    Ads().HandleLoad(AD_Type::Interstitial);
    Run(4);
    EXPECT_FALSE(Ads().IsInterstitialReady());
    Run(5);
    EXPECT_EQ(Ads().InterstitialBufferCount(), 1);
    EXPECT_EQ(Told("mediation", "dispose interstitial-unit"), 4);
    EXPECT_EQ(Told("mediation", "load interstitial-unit"), 5);
    EXPECT_EQ(Told("bidding", "bid interstitial-slot"), 1);
    EXPECT_EQ(Told("attribution", R"(extra_data={"model_id":"m"})"), 5);
}

TEST_F(AdPlayTest, AVideoIsReportedUnderTheIdOfItsLoad) {
    StartOnline();
    Play("server ads watch");
    Ads().PlayReward(nullptr, "here");
    Run(0.4);
    const std::string journal = WriteJson(Show("told", "attribution"));
    const std::string id = journal.substr(journal.find("instance_id="), sizeof("instance_id=") + 35);
    for (const char* event : {"ua_loaded", "ua_event1", "ua_impression"})
        EXPECT_EQ(Told("attribution", std::string("event dev-") + event), 1) << event;
    EXPECT_GE(Told("attribution", id), 3);
    EXPECT_EQ(Told("attribution", "0.012 USD x1 Lane Traders/rewarded-unit/here"), 1);
    EXPECT_EQ(Told("analytics", "ad_unit_name=rewarded-unit ad_format=REWARDED value=0.012"), 1);
    EXPECT_EQ(Told("bidding", "bid rewarded-slot 320x480"), 1);
    EXPECT_EQ(Told("mediation", "user "), 1);
    EXPECT_EQ(Preferences::GetText("ADS_REWARDED_VIDEO_REVENUE"), "0.012");
}

TEST_F(AdPlayTest, TheBestBannerShowsAndMakesWayForAVideo) {
    Feature::Create("Wider").SubSystem<WiderConfig>();
    StartWithInHouse();
    Run(1);
    inHouse->revenue = 0.001;
    Ads().ShowBanner();
    Play("server ads watch");
    Ads().PlayReward(nullptr, "here");
    EXPECT_EQ(Told("mediation", "hide b"), 1);
    Run(0.5);
    EXPECT_EQ(Told("mediation", "show b"), 2);
    EXPECT_EQ(inHouse->calls, std::vector<std::string>{"hide banner"});
    EXPECT_EQ(Told("bidding", "bid slot 320x50"), 1);

    EXPECT_FALSE(Ads().ShowOfferwall("MAX", 0, Record(), nullptr));
    EXPECT_EQ(outcomes, Outcomes{false});
    inHouse->hasOfferwall = true;
    EXPECT_TRUE(Ads().ShowOfferwall("UA", 0, nullptr, nullptr));
}

TEST_F(AdPlayTest, StoredWeightsHoldOverTheConfigurationUnlessTheyAreDamaged) {
    Feature::Create("Wider").SubSystem<WiderConfig>();
    StartGame();
    Bridgekit::AdConfig& config = Bridgekit::AdConfig::Instance();
    EXPECT_EQ(Utils::ReadFromLocal("ad/global"), "{}");
    EXPECT_EQ(Utils::ReadFromLocal("ad/globalofferwall"), R"({"Tapjoy":7})");
    EXPECT_EQ(config.GetEcpmFloorByAdPlacementID("p"), 1.5f);

    config.UpdateInterstitialConfig({{"Admob", 0}});
    EXPECT_EQ(config.GetInterstitialWeightByPluginName("Admob"), 50);
    config.UpdateInterstitialConfig({{"Admob", 0}, {"Other", 2}});
    config.ReloadConfigs();
    EXPECT_EQ(Utils::ReadFromLocal("ad/globalinterstitial"), R"({"Other":2})");

    ExpectError("ad/globalinterstitial");
    Utils::SaveToLocal("ad/globalinterstitial", "{");
    config.ReloadConfigs();
    EXPECT_EQ(Utils::ReadFromLocal("ad/globalinterstitial"), R"({"Admob":50})");
}
