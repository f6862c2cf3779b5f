#include "plugins/mediation/MaxPlugin.h"

#include <stdexcept>

#include "platform/core/Clock.h"
#include "platform/data/Preferences.h"
#include "platform/scene/Screen.h"
#include "plugins/SDK.h"
#include "plugins/Shorthands.h"
#include "plugins/ads/AdsEventDispatcher.h"
#include "plugins/analytics/AdjustPlugin.h"
#include "plugins/analytics/FirebasePlugin.h"
#include "plugins/config/PluginsInfoManager.h"
#include "plugins/login/IUserLogin.h"
#include "plugins/mediation/MaxInfoReportCallback.h"
#include "plugins/util/Extensions.h"
#include "plugins/util/Util.h"
#include "sdk/core/DelayActionManager.h"

namespace Bridgekit {

namespace {

constexpr int atNextCheckMs = 1;
constexpr int loadDelayMs = 100;      // a service that refuses a load at once is not asked again in the next frame
constexpr double longestSilence = 5;  // seconds

AdsEventDispatcher& AdEvents() {
    return *SDK::GetInstance().m_AdsDispather;
}

std::string OptionalUnit(const KVPairs& pairs) {
    return pairs.empty() ? "" : pairs[0].key.c_str();
}

std::string RequiredUnit(const KVPairs& pairs) {
    if (pairs.empty()) throw std::runtime_error("the mediation configuration lacks a full-screen ad unit");
    return pairs[0].key;
}

std::string AmazonUnit(const KVPairs& pairs, const char* field) {
    for (const KVPair& pair : pairs)
        if (pair.value == "Amazon") return pair.key;
    Log::Error("MaxPlugin : can not find subChannel Amazon {0}!", field);
    return {};
}

struct BidRequest {
    const char* name;
    int width = 0, height = 0;
};

BidRequest BidRequestFor(AD_Type type) {
    if (type == AD_Type::Interstitial) return {"APSInterstitialAdRequest"};
    if (type == AD_Type::Banner) return {"APSBannerAdRequest", 320, 50};
    const bool isPortrait = Screen::Width() < Screen::Height();
    Log::Debug("MaxPlugin : APS portrait : {0}", isPortrait);
    return {"APSVideoAdRequest", isPortrait ? 320 : 480, isPortrait ? 480 : 320};
}

}

// ---- Starting

void MaxPlugin::Initialize() {
    Log::Debug("MaxPlugin : Try to initialize MAX SDK");
    Service().onInitialized.Add({this, &MaxPlugin::OnSdkInitialized});
    auto config = PluginsInfoManager::Instance().GetPluginConfig<MAXConfigInfo>(Constants::MAX);
    if (!config) return Log::Error("MaxPlugin : MAX config is null. please check SDKEditor");
    m_PluginDefine = {config->SDKKey, Constants::MAX, "1.0"};

    SetupAdUnitIds(*config);
    Guarded("header bidding", [this] { SetupHeaderBidding(); });  // the ads go on without bids
    Log::Debug("MaxPlugin : Initialize MAX SDK");
    Service().SetSdkKey(config->SDKKey);
    Service().Initialize();
}

void MaxPlugin::SetupAdUnitIds(const MAXConfigInfo& config) {
    Log::Debug("MaxPlugin : Setup ad units.");
    SetupAndroidAdUnits(config);
}

void MaxPlugin::SetupAndroidAdUnits(const MAXConfigInfo& config) {
    rewarded.id = RequiredUnit(config.AndroidRewardedPlacementsWithEcpmFloor);
    interstitial.id = RequiredUnit(config.AndroidInterstitialPlacementsWithEcpmFloor);
    banner.id = OptionalUnit(config.AndroidBannerPlacementsWithEcpmFloor);
    mrec.id = OptionalUnit(config.AndroidMRECPlacementsWithEcpmFloor);
    Log::Debug("MaxPlugin : Setup android ad units.");
}

void MaxPlugin::SetupIosAdUnits(const MAXConfigInfo& config) {
    rewarded.id = RequiredUnit(config.iOSRewardedPlacementsWithEcpmFloor);
    interstitial.id = RequiredUnit(config.iOSInterstitialPlacementsWithEcpmFloor);
    banner.id = OptionalUnit(config.iOSBannerPlacementsWithEcpmFloor);
    mrec.id = OptionalUnit(config.iOSMRECPlacementsWithEcpmFloor);
}

void MaxPlugin::SetupAmazonAdUnits(const MAXConfigInfo& config) {
    rewarded.id = AmazonUnit(config.AndroidRewardedPlacementsWithEcpmFloor, "rewardedAdUnitId");
    interstitial.id = AmazonUnit(config.AndroidInterstitialPlacementsWithEcpmFloor, "interstitialAdUnitId");
}

void MaxPlugin::SetupHeaderBidding() {
    const PluginsInfoManager& plugins = PluginsInfoManager::Instance();
    if (!plugins.UsePlugin(Constants::APS)) return;
    Log::Debug("MaxPlugin : Initialize aps");
    auto config = plugins.GetPluginConfig<APSConfigInfo>(Constants::APS);
    if (!config) return;
    HeaderBidding::Get().Initialize(
        {.appId = config->GetAppId(), .mediationNetwork = Constants::MAX, .testing = false, .logging = false});
    interstitial.bidSlot = config->GetInterstitialSlotId();
    rewarded.bidSlot = config->GetRewardedSlotId();
    banner.bidSlot = config->GetBannerSlotId();
    Log::Debug("MAX APS Initialize TestMode : {0}.", HeaderBidding::Get().IsTestMode());
    Log::Debug("MAX Use APS.");
}

// The first interstitial is not loaded here, because many players never get one.
void MaxPlugin::OnSdkInitialized() {
    Log::Debug("MaxPlugin : MAX SDK init successfully");
    Service().SetVerboseLogging(false);
    Service().onReport.Add({this, &MaxPlugin::OnReport});
    for (Unit* unit : {&rewarded, &banner, &mrec}) RequestLoad(*unit);
    Every(this, "Update", 0, 0, [this] { Update(); });
    MaxInfoReportCallback::Setup(*this);
}

// A service may lose the report of an ad's end, and the whole game would wait for it. An ad that has not appeared by
// then must not do so any more: the player would watch it for nothing.
void MaxPlugin::EndLostPlay() {
    lostSeconds = playing && !Service().IsShowing() ? lostSeconds + Clock::FrameTime() : 0;
    if (lostSeconds <= longestSilence) return;
    const AdReport end{playing->format, AdEvent::Hidden, playing->id, std::nullopt, "the service has lost it"};
    if (receiveReward) return OnHidden(*playing, end);
    DisposeAd({.m_Type = playing->type});
    OnDisplayFailed(*playing, end);
}

void MaxPlugin::Update() {
    EndLostPlay();
    if (KnownPlayerId() == 0 || KnownPlayerId() == toldPlayerId) return;
    toldPlayerId = KnownPlayerId();
    Service().SetUserId(std::to_string(toldPlayerId));
}

void MaxPlugin::SetTestDeviceAdvertisingIdentifiers(const std::string& adid) {
    if (!adid.empty()) Service().SetTestDevices({adid});
}

// ---- Units

const MaxPlugin::Unit* MaxPlugin::FindUnit(AD_Type type) const {
    for (const Unit* unit : {&rewarded, &interstitial, &banner, &mrec})
        if (unit->type == type) return unit;
    return nullptr;
}

MaxPlugin::Unit* MaxPlugin::FindFullScreen(AD_Type type) {
    return type == rewarded.type ? &rewarded : type == interstitial.type ? &interstitial : nullptr;
}

bool MaxPlugin::IsAdsReady(const AdsUnitDefine* asked) const {
    const Unit* unit = asked ? FindUnit(asked->m_Type) : nullptr;
    return unit && (unit->IsFullScreen() ? Service().IsReady(unit->id) : unit->hasLoaded);
}

double MaxPlugin::GetLoadedAdRevenue(AD_Type type) const {
    const Unit* unit = FindUnit(type);
    return unit ? unit->revenue : 0;
}

std::string MaxPlugin::GetAdInstanceId(const std::string& adUnitIdentifier) const {
    return GetValue(adInstanceIds, adUnitIdentifier);
}

AdsUnitPtr MaxPlugin::Convert(const std::optional<AdInfo>& info, AD_Type type) const {
    const AdInfo ad = info.value_or(AdInfo());
    return std::make_shared<AdsUnitDefine>(AdsUnitDefine{.m_PluginParam = m_PluginDefine.m_PluginParam,
                                                         .m_PluginName = m_PluginDefine.m_PluginName,
                                                         .m_Placement = ad.placement,
                                                         .m_NetworkName = ad.networkName,
                                                         .m_Type = type,
                                                         .m_EcpmFloor = ad.revenue,
                                                         .m_Weight = interstitialWeight,
                                                         .m_AdUnitIdentifier = ad.adUnitId,
                                                         .m_NetworkPlacement = ad.networkPlacement,
                                                         .m_CreativeIdentifier = ad.creativeId,
                                                         .m_RevenuePrecision = ad.revenuePrecision,
                                                         .m_DspName = ad.dspName,
                                                         .m_InstanceId = GetAdInstanceId(ad.adUnitId)});
}

// ---- Loading

void MaxPlugin::HandleLoad(AD_Type type) {
    if (Unit* unit = FindFullScreen(type)) RequestLoad(*unit);
}

// Requests for one unit that come close together make one load.
void MaxPlugin::RequestLoad(Unit& unit) {
    if (unit.id.empty()) return;
    Log::Debug("MaxPlugin : plan to load {0} adUnit {1}.", unit.word, unit.id);
    Sdk::DelayActionManager::DebounceInMainThread(unit.id, loadDelayMs,
                                                  Callback<>(this, [this, &unit] { StartLoad(unit); }));
}

void MaxPlugin::StartLoad(Unit& unit) {
    Log::Debug("MaxPlugin : {0} to load {1} adUnit {2}.", &unit == &interstitial ? "start" : "plan", unit.word,
               unit.id);
    if (unit.IsFullScreen()) adInstanceIds[unit.id] = Util::NewGuid();
    // A full-screen unit bids only before its first load, the banner before every one.
    const std::string slot = unit.IsFullScreen() ? std::exchange(unit.bidSlot, {}) : unit.bidSlot;
    if (slot.empty()) return Load(unit);

    const BidRequest request = BidRequestFor(unit.type);
    auto onBid = [this, &unit, name = request.name](const HeaderBidding::Bid& bid) {
        Log::Debug(bid.isError ? "MaxPlugin : APS {0} error : {1}." : "MaxPlugin : APS {0} success.", name,
                   bid.content);
        Service().SetLocalExtraParameter(unit.id, bid.isError ? "amazon_ad_error" : "amazon_ad_response", bid.content);
        Load(unit);
    };
    HeaderBidding::Get().RequestBid(slot, request.width, request.height, {this, onBid});
}

void MaxPlugin::Load(const Unit& unit) {
    if (unit.IsFullScreen()) return Service().Load(unit.format, unit.id);
    if (&unit == &mrec) return Service().CreateView(unit.format, unit.id, Mediation::ViewPosition::Centered);
    Service().CreateView(unit.format, unit.id, Mediation::ViewPosition::BottomCenter);
    Service().SetViewBackground(unit.id, Color{0, 0, 0, 0});
    Service().SetViewPlacement(unit.id, "MY_BANNER_PLACEMENT");
}

bool MaxPlugin::DisposeAd(const AdsUnitDefine& disposed) {
    const Unit* unit = FindFullScreen(disposed.m_Type);
    if (!unit) return true;
    Log::Debug("MaxPlugin : dispose {0} adUnit {1}.", unit->word, unit->id);
    try {
        AdInfoBridge& bridge = AdInfoBridge::Get();
        unit == &rewarded ? bridge.DisposeRewardedVideoAd(unit->id) : bridge.DisposeInterstitialAd(unit->id);
    } catch (const std::exception& error) {
        Log::Error("[MaxInfoReport] {0} failed: {1}",
                   unit == &rewarded ? "disposeRewardedVideoAd" : "disposeInterstitialAd", error.what());
    }
    return true;
}

// ---- Playing

bool MaxPlugin::PlayAds(const AdsUnitDefine& played, const std::string& placement) {
    // A request that arrives while a video is showing must not take its reward away.
    if (!Service().IsShowing()) receiveReward = false;
    Unit* unit = FindFullScreen(played.m_Type);
    if (!unit) return false;
    if (Service().IsReady(unit->id)) {
        playing = unit;
        lostSeconds = 0;
        Service().Show(unit->id, placement);
        return true;
    }
    Log::Debug("MaxPlugin : ads {0} is not ready when playing, maybe expired. reload it.", unit->word);
    RequestLoad(*unit);
    return false;
}

// ---- The service's reports

void MaxPlugin::OnReport(const AdReport& report) {
    Unit& unit = report.format == AdFormat::Rewarded       ? rewarded
                 : report.format == AdFormat::Interstitial ? interstitial
                 : report.format == AdFormat::Banner       ? banner
                                                           : mrec;
    if (report.event == AdEvent::Loaded) return OnLoaded(unit, report);
    if (report.event == AdEvent::RevenuePaid && report.info) return OnRevenuePaid(*report.info);
    if (!unit.IsFullScreen()) return;

    auto logToSocialNetwork = [&](const char* what, AD_Event_Type event) {
        Log::Debug("MaxPlugin : adUnit {0} {1}.", report.adUnitId, what);
        if (auto& login = SDK::GetInstance().loginService) login->LogAdEvent(unit.type, event);
    };
    switch (report.event) {
        case AdEvent::LoadFailed: return OnLoadFailed(unit, report);
        case AdEvent::DisplayFailed: return OnDisplayFailed(unit, report);
        case AdEvent::Displayed: return logToSocialNetwork("displayed", AD_Event_Type::Impression);
        case AdEvent::Clicked: return logToSocialNetwork("clicked", AD_Event_Type::Click);
        case AdEvent::Hidden: return OnHidden(unit, report);
        case AdEvent::RewardReceived:
            receiveReward = true;
            return Log::Debug("MaxPlugin : adUnit {0} received reward.", report.adUnitId);
        default: return;
    }
}

void MaxPlugin::OnLoaded(Unit& unit, const AdReport& report) {
    unit.hasLoaded = true;
    if (unit.IsFullScreen()) {
        Log::Debug("MaxPlugin : adUnit {0} is loaded.", report.adUnitId);
        AdEvents().ProcessAdsLoaded(Convert(report.info, unit.type), nullptr);
    }
    if (!report.info) return;
    unit.revenue = report.info->revenue;
    if (unit.IsFullScreen())
        Preferences::SetText(&unit == &rewarded ? RewardedVideoRevenueKey : InterstitialRevenueKey,
                             NumberText(unit.revenue));
}

void MaxPlugin::OnLoadFailed(Unit& unit, const AdReport& report) {
    if (&unit == &rewarded)
        Log::Debug("MaxPlugin : adUnit {0} failed to load.", report.adUnitId);
    else
        Log::Debug("MaxPlugin : adUnit {0} fail to load.", report.adUnitId);
    const SDKError error{
        Constants::kErrorUnknown, 0,
        Format("max {0} load fail: {1}", &unit == &rewarded ? "rewarded" : "interstitial", report.error)};
    AdEvents().ProcessAdsLoaded(Convert(std::nullopt, unit.type), &error);
    RequestLoad(unit);
}

// The play ends with an error, because its caller is waiting for an outcome.
void MaxPlugin::OnDisplayFailed(Unit& unit, const AdReport& report) {
    Log::Debug("MaxPlugin : adUnit {0} failed to display.", report.adUnitId);
    if (playing == &unit) playing = nullptr;
    RequestLoad(unit);
    const SDKError error{Constants::kErrorChannelError, 0, report.error};
    AdEvents().ProcessAdsPlayFinished(Convert(report.info, unit.type), &error);
}

void MaxPlugin::OnHidden(Unit& unit, const AdReport& report) {
    if (playing == &unit) playing = nullptr;
    if (&unit == &interstitial) {
        Log::Debug("MaxPlugin : adUnit {0} is closed.", report.adUnitId);
        RequestLoad(unit);
        return AdEvents().ProcessAdsPlayFinished(Convert(report.info, unit.type), nullptr);
    }
    Log::Debug("MaxPlugin : adUnit {0} dismissed.", report.adUnitId);
    auto watched = std::make_shared<AdsUnitDefine>(AdsUnitDefine{.m_PluginParam = m_PluginDefine.m_PluginParam,
                                                                 .m_PluginName = m_PluginDefine.m_PluginName,
                                                                 .m_Type = AD_Type::RewardVideo,
                                                                 .m_Need_Reward = receiveReward});
    AdEvents().ProcessAdsPlayFinished(watched, nullptr);
    AdEvents().ProcessAdsWatched(watched);
    receiveReward = false;
    RequestLoad(unit);
}

// A phone reports revenue on another thread. The key is used once, so no report replaces another.
void MaxPlugin::OnRevenuePaid(const AdInfo& ad) {
    auto report = [ad] {
        Log::Debug("MaxPlugin : adUnit {0} get revenue paid. revenue: {1} , network : {2} , placement: {3}",
                   ad.adUnitId, ad.revenue, ad.networkName, ad.placement);
        const SDK& sdk = SDK::GetInstance();
        if (sdk.adjustPlugin) sdk.adjustPlugin->TrackAdRevenue(ad.revenue, ad.networkName, ad.adUnitId, ad.placement);
        if (sdk.firebasePlugin)
            sdk.firebasePlugin->TrackAdRevenue(ad.revenue, ad.networkName, ad.adUnitId, ad.placement, ad.adFormat);
    };
    Sdk::DelayActionManager::DebounceInMainThread(Util::NewGuid(), atNextCheckMs, Unowned(report));
}

}
