// The ads manager's providers, the server's settings, banners and offer walls.
#include "plugins/ads/AdsManager.h"

#include <algorithm>

#include "framework/Registry.h"
#include "platform/core/Clock.h"
#include "plugins/SDK.h"
#include "plugins/ads/AdConfig.h"
#include "plugins/ads/AdsEventDispatcher.h"
#include "protocol/error_code.pb.h"
#include "protocol/ua_platform_api.pb.h"
#include "sdk/api/APIManager.h"

namespace Bridgekit {

using namespace Platform;

namespace {

constexpr float firstRefreshSeconds = 2, refreshSeconds = 300;

// The weights only document the configuration: they create no provider.
void LogNetworkWeights(bool isLowPowerDevice) {
    constexpr std::string_view heavyNetworks[] = {Constants::OrvaneAds, Constants::AppLovin, Constants::AdColony,
                                                  Constants::Chartboost};
    const AdConfig& config = AdConfig::Instance();
    AdConfig::Weights merged;
    for (const auto* table : {&config.GetAdWeight(), &config.GetInterstitialWeight(), &config.GetOfferwallWeight()})
        for (const auto& [name, weight] : *table)
            if (weight >= 1) merged.Add(name, weight);
    for (const auto& [name, weight] : merged) {
        if (isLowPowerDevice && std::ranges::count(heavyNetworks, name))
            Log::Debug("AdManager 低端机型 不初始化{0}平台", name);
        else
            Log::Debug("Plugin {0} weight {1}", name, weight);
    }
}

constexpr auto logFetchFailure = [](Protocol::ErrorCode code, const std::string& message, const auto*) {
    Log::Debug("AdsManager : Fetch Bidding settings failed: {0} - {1}", code, message);
};

}

// ---- Starting and stopping

void AdsManager::Initialize(bool isLowPowerDevice) {
    InitializeProviders(isLowPowerDevice);

    AdsEventDispatcher& events = *SDK::GetInstance().m_AdsDispather;
    events.onAdsLoadFinish.Add({this, &AdsManager::OnAdsLoadFinish});
    events.onAdsPlayFinish.Add({this, &AdsManager::OnAdsPlayFinish});
    events.onAdsAvailabilityChanged.Add({this, &AdsManager::OnAdsAvailabilityChanged});
    events.onAdsWatched.Add({this, &AdsManager::OnAdsWatched});
    events.onAdsClick.Add({this, &AdsManager::OnAdsClick});
    events.onAdsImpression.Add({this, &AdsManager::OnAdsImpression});

    rewarded.ready.clear();
    interstitial.ready.clear();
    for (const auto& [name, provider] : providers) provider->PreloadAds();

    secondsToRefresh = firstRefreshSeconds;
    Log::Debug("Ad AdsManager.Initialize!!!");
}

void AdsManager::InitializeProviders(bool isLowPowerDevice) {
    LogNetworkWeights(isLowPowerDevice);
    for (const AdsProviderRow& row : Framework::Registry<AdsProviderRow>::All()) providers[row.name] = row.create();
    for (const auto& [name, provider] : providers) {
        try {
            provider->Initialize();
        } catch (const std::exception& error) {
            Log::Warning("[广告]存在广告初始化异常，异常为{0}. \n堆栈: {1}", error.what(), name);
        }
    }
}

void AdsManager::Clear() {
    AdsEventDispatcher* events = SDK::GetInstance().m_AdsDispather.get();
    if (!events) return;
    events->onAdsLoadFinish.Remove({this, &AdsManager::OnAdsLoadFinish});
    events->onAdsPlayFinish.Remove({this, &AdsManager::OnAdsPlayFinish});
    events->onAdsAvailabilityChanged.Remove({this, &AdsManager::OnAdsAvailabilityChanged});
    events->onAdsWatched.Remove({this, &AdsManager::OnAdsWatched});
    events->onAdsClick.Remove({this, &AdsManager::OnAdsClick});
    events->onAdsImpression.Remove({this, &AdsManager::OnAdsImpression});
}

void AdsManager::OnFrame() {
    Update(static_cast<float>(Clock::FrameTime()));
}

// An outcome that is queued meanwhile waits for the next update, so a callback may try again without looping for ever.
void AdsManager::Update(float delta) {
    CountDownToRefresh(delta);
    for (const Callback<>& callback : std::exchange(callbackQueue, {})) Guarded("an ad's callback", callback);
}

// ---- The server's settings

void AdsManager::CountDownToRefresh(float delta) {
    secondsToRefresh -= delta;
    if (secondsToRefresh > 0) return;
    secondsToRefresh = refreshSeconds;
    FetchSplitter();
    FetchBiddingSettings();
}

void AdsManager::FetchSplitter() {
    auto take = [this](const Protocol::SGetAdvertisementSplitter& settings) {
        uaSplitterRate = settings.rate();
        uaSplitterEcpmFloor = settings.ecpm_floor();
        Log::Debug(
            "AdsManager : Fetch Splitter settings succeed: UaSplitterEnabled => {0}, UaSplitterRate => {1}, "
            "UaSplitterEcpmFloor => {2}",
            uaSplitterRate > 0, uaSplitterRate, uaSplitterEcpmFloor);
    };
    Sdk::APIManager::Instance().Send<Protocol::CGetAdvertisementSplitter, Protocol::SGetAdvertisementSplitter>(
        {}, {this, take}, logFetchFailure);
}

void AdsManager::FetchBiddingSettings() {
    auto take = [this](const Protocol::SGetAdvertisementBiddingSetting& settings) {
        noOpEcpmFloor = settings.no_op_ecpm_floor();
        reloadDelayMs = settings.reload_delay();
        isDisposeEnabled = settings.is_open();
        Log::Debug(
            "AdsManager : Fetch Bidding settings succeed: NoOpEcpmFloor => {0}, ReloadDelay => {1}, "
            "AdsDisposeEnabled => {2}",
            noOpEcpmFloor, reloadDelayMs, isDisposeEnabled);
    };
    Sdk::APIManager::Instance()
        .Send<Protocol::CGetAdvertisementBiddingSetting, Protocol::SGetAdvertisementBiddingSetting>({}, {this, take},
                                                                                                    logFetchFailure);
}

// ---- Providers

IAdsProvider* AdsManager::FindProvider(const std::string& pluginName) const {
    const auto* provider = providers.Find(pluginName);
    return provider ? provider->get() : nullptr;
}

void AdsManager::EnablePlugin(const std::string& pluginName) {
    disabledPlugins.erase(pluginName);
    IAdsProvider* provider = FindProvider(pluginName);
    if (!provider) return;
    provider->HandleLoad(AD_Type::Interstitial);
    provider->HandleLoad(AD_Type::RewardVideo);
}

void AdsManager::SetMuted(bool muted) {
    for (const auto& [name, provider] : providers) provider->SetMuted(muted);
}

bool AdsManager::IsMuted() const {
    return std::ranges::all_of(providers, [](const auto& entry) { return entry.value->IsMuted(); });
}

void AdsManager::SetTestDeviceAdvertisingIdentifiers(const std::string& adid) {
    if (adid.empty()) return;
    for (const auto& [name, provider] : providers) provider->SetTestDeviceAdvertisingIdentifiers(adid);
}

// ---- Banners and medium rectangles

void AdsManager::Show(Inline& ad) {
    const AdsUnitDefine unit{.m_Type = ad.type};
    double bestRevenue = 0;
    ad.provider = nullptr;
    for (const auto& [name, provider] : providers) {
        if (!provider->IsAdsReady(&unit) || provider->GetLoadedAdRevenue(ad.type) <= bestRevenue) continue;
        bestRevenue = provider->GetLoadedAdRevenue(ad.type);
        ad.provider = provider.get();
    }
    if (ad.provider) (ad.provider->*ad.show)();
    ad.isShowing = true;
}

void AdsManager::Hide(Inline& ad) {
    for (const auto& [name, provider] : providers) ((*provider).*ad.hide)();
    ad.provider = nullptr;
    ad.isShowing = ad.showWhenOtherAdsClosed = false;
}

void AdsManager::UpdateBannerPosition(float x, float y) {
    for (const auto& [name, provider] : providers) provider->UpdateBannerPosition(x, y);
}

void AdsManager::UpdateMRECPosition(float x, float y) {
    for (const auto& [name, provider] : providers) provider->UpdateMRECPosition(x, y);
}

void AdsManager::SetBannerWidth(float width) {
    for (const auto& [name, provider] : providers) provider->SetBannerWidth(width);
}

// ---- Offer walls

bool AdsManager::IsOfferwallReady(const std::string& pluginName) const {
    const IAdsProvider* provider = FindProvider(pluginName);
    return Sdk::APIManager::Instance().HasNetwork() && provider && provider->IsAdsReady(nullptr);
}

bool AdsManager::ShowOfferwall(const std::string& pluginName, int waitMs, Outcome beforeShow, Outcome afterShow) {
    if (!IsOfferwallReady(pluginName)) {
        beforeShow(false);
        return false;
    }
    const AdsUnitDefine unit{.m_Type = AD_Type::OfferWall,
                             .show_pre_callback = beforeShow,
                             .show_post_callback = afterShow,
                             .m_wait_request_millisecond = waitMs};
    FindProvider(pluginName)->PlayAds(unit, "");
    return true;
}

void AdsManager::SpendCurrency() {
    for (const auto& [name, provider] : providers) provider->SpendCurrency();
}

}
