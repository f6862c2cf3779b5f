#include "ads/inhouse/UaPlugin.h"

#include <algorithm>
#include <array>
#include <utility>

#include "ads/inhouse/UaInfoReportCallback.h"
#include "ads/inhouse/UaSdk.h"
#include "ads/inhouse/UaSdkCallbacks.h"
#include "ads/inhouse/UaSdkUtility.h"
#include "framework/Feature.h"
#include "plugins/SDK.h"
#include "plugins/ads/AdsEventDispatcher.h"
#include "plugins/ads/AdsManager.h"
#include "plugins/login/IUserLogin.h"

namespace Bridgekit {

using namespace Platform;
using namespace Brightwell::Ad::UA;

namespace {

constexpr std::array RetryCounts{1, 2, 4, 8, 16, 32};

AdsEventDispatcher& AdEvents() {
    return *SDK::GetInstance().m_AdsDispather;
}

}

// ---- Starting

void UaPlugin::Subscribe(auto& events, Pipeline& pipeline) {
    using UnitId = const std::string&;
    const AD_Type type = pipeline.type;
    auto logToSocialNetwork = [type](const char* what, AD_Event_Type event) {
        return [=](UnitId unitId, const UaAdInfo&) {
            Log::Debug("UAPlugin : adUnit {0} {1}.", unitId, what);
            if (auto& login = SDK::GetInstance().loginService) login->LogAdEvent(type, event);
        };
    };
    events.OnAdLoadedEvent.Add({this, [this, &pipeline](UnitId, const UaAdInfo& ad) { OnLoaded(pipeline, ad); }});
    events.OnAdLoadFailedEvent.Add(
        {this, [this, &pipeline](UnitId unitId, const UaErrorInfo&) { OnLoadFailed(pipeline, unitId); }});
    events.OnAdDisplayFailedEvent.Add(
        {this, [this, type](UnitId, const UaErrorInfo&, const UaAdInfo& ad) { OnFailedToDisplay(type, ad); }});
    events.OnAdHiddenEvent.Add({this, [this, type](UnitId, const UaAdInfo& ad) { OnHidden(type, ad); }});
    events.OnAdDisplayedEvent.Add({this, logToSocialNetwork("displayed", AD_Event_Type::Impression)});
    events.OnAdClickedEvent.Add({this, logToSocialNetwork("clicked", AD_Event_Type::Click)});
}

void UaPlugin::Initialize() {
    UaSdkCallbacks& hub = UaSdkCallbacks::Instance();
    hub.OnSdkInitializedEvent.Add({this, [this](const UASdkConfiguration&) { OnSdkInitializedEvent(); }});
    UaSdk::Instance().InitializeSdk();
    UaSdkUtility::AddLooseUpdateListener({this, &UaPlugin::OnTickUpdate}, 1);
    Subscribe(hub.Interstitial, interstitial);
    Subscribe(hub.Rewarded, rewarded);
    auto onReward = [this](const std::string& unitId, const UaReward&, const UaAdInfo&) {
        receiveReward = true;
        Log::Debug("UAPlugin : adUnit {0} received reward.", unitId);
    };
    hub.Rewarded.OnAdReceivedRewardEvent.Add({this, onReward});
    m_PluginDefine = {"", Constants::UA, "1.0"};
}

// The first interstitial is not loaded here, because many players never get one.
void UaPlugin::OnSdkInitializedEvent() {
    Log::Debug("UAPlugin : UaSdk initialized");
    HandleLoad(AD_Type::RewardVideo);
    UaInfoReportCallback::Setup();
}

void UaPlugin::SetMuted(bool muted) {
    UaSdk::Instance().SetMuted(muted);
}

bool UaPlugin::IsMuted() const {
    return UaSdk::Instance().IsMuted();
}

void UaPlugin::SetTestDeviceAdvertisingIdentifiers(const std::string& adid) {
    UaSdk::Instance().SetTestDeviceAdvertisingIdentifiers({adid});
}

// ---- Units

const UaPlugin::Pipeline* UaPlugin::FindPipeline(AD_Type type) const {
    return type == rewarded.type ? &rewarded : type == interstitial.type ? &interstitial : nullptr;
}

double UaPlugin::GetLoadedAdRevenue(AD_Type type) const {
    const Pipeline* pipeline = FindPipeline(type);
    return pipeline ? pipeline->loadedRevenue : 0;
}

std::string UaPlugin::GetAdExtraData(AD_Type type) const {
    const Pipeline* pipeline = FindPipeline(type);
    return pipeline ? pipeline->extraData : "";
}

bool UaPlugin::IsAdsReady(const AdsUnitDefine* unit) const {
    if (!unit || !FindPipeline(unit->m_Type)) return false;
    const UaSdk& client = UaSdk::Instance();
    return unit->m_Type == AD_Type::RewardVideo ? client.IsRewardedAdReady(RewardedVideoUnitId, unit->m_InstanceId)
                                                : client.IsInterstitialReady(InterstitialUnitId, unit->m_InstanceId);
}

AdsUnitPtr UaPlugin::Convert(const UaAdInfo& ad, AD_Type type) const {
    return std::make_shared<AdsUnitDefine>(AdsUnitDefine{.m_PluginParam = m_PluginDefine.m_PluginParam,
                                                         .m_PluginName = m_PluginDefine.m_PluginName,
                                                         .m_Placement = ad.Placement,
                                                         .m_NetworkName = Constants::UA,
                                                         .m_Type = type,
                                                         .m_EcpmFloor = ad.Revenue,
                                                         .m_Weight = interstitialWeight,
                                                         .m_AdUnitIdentifier = ad.AdUnitIdentifier,
                                                         .m_NetworkPlacement = ad.Placement,
                                                         .m_CreativeIdentifier = ad.CreativeIdentifier,
                                                         .m_RevenuePrecision = ad.RevenuePrecision,
                                                         .m_InstanceId = ad.InstanceId});
}

// ---- Loading

void UaPlugin::HandleLoad(AD_Type type) {
    if (type == AD_Type::RewardVideo)
        UaSdkUtility::EnqueueMainThreadTask([] { UaSdk::Instance().LoadRewardedAd(RewardedVideoUnitId); });
    if (type == AD_Type::Interstitial)
        UaSdkUtility::EnqueueMainThreadTask([] { UaSdk::Instance().LoadInterstitial(InterstitialUnitId); });
}

void UaPlugin::OnLoaded(Pipeline& pipeline, const UaAdInfo& ad) {
    Log::Debug("UAPlugin : adUnit {0} is loaded.", ad.AdUnitIdentifier);
    pipeline.retryCount = 0;
    pipeline.needsLoad = false;
    pipeline.loadedRevenue = ad.Revenue;
    AdEvents().ProcessAdsLoaded(Convert(ad, pipeline.type), nullptr);
    pipeline.extraData = ad.ExtraData;
}

void UaPlugin::OnLoadFailed(Pipeline& pipeline, const std::string& unitId) {
    Log::Debug("UAPlugin : adUnit {0} fail to load.", unitId);
    pipeline.leftTicks = RetryCounts[std::min<size_t>(pipeline.retryCount++, RetryCounts.size() - 1)];
    pipeline.needsLoad = true;
    const SDKError error{Constants::kErrorUnknown, 0,
                         &pipeline == &rewarded ? "ua rewarded load fail" : "ua interstitial load fail"};
    AdEvents().ProcessAdsLoaded(Convert(UaAdInfo(), pipeline.type), &error);
}

void UaPlugin::OnTickUpdate() {
    for (Pipeline* pipeline : {&interstitial, &rewarded}) {
        if (!pipeline->needsLoad || pipeline->leftTicks-- >= 0) continue;
        HandleLoad(pipeline->type);
        pipeline->needsLoad = false;
    }
}

// ---- Playing

bool UaPlugin::PlayAds(const AdsUnitDefine& unit, const std::string& placement) {
    if (!IsAdsReady(&unit)) return false;
    // A second page would silence the first. The client still holds the refused ad, so the manager gets its unit back.
    if (isPlaying) {
        AdEvents().ProcessAdsLoaded(std::make_shared<AdsUnitDefine>(unit), nullptr);
        return false;
    }
    receiveReward = false;
    if (unit.m_Type == AD_Type::RewardVideo)
        UaSdk::Instance().ShowRewardedAd(RewardedVideoUnitId, placement, unit.m_InstanceId);
    else
        UaSdk::Instance().ShowInterstitial(InterstitialUnitId, placement, unit.m_InstanceId);
    isPlaying = true;
    return true;
}

// The play ends with an error, because its caller is waiting for an outcome.
void UaPlugin::OnFailedToDisplay(AD_Type type, const UaAdInfo& ad) {
    Log::Debug("UAPlugin : adUnit {0} failed to display.", ad.AdUnitIdentifier);
    isPlaying = false;
    HandleLoad(type);
    const SDKError error{Constants::kErrorChannelError, 0, "ua display fail"};
    AdEvents().ProcessAdsPlayFinished(Convert(ad, type), &error);
}

void UaPlugin::OnHidden(AD_Type type, const UaAdInfo& ad) {
    const bool isRewarded = type == AD_Type::RewardVideo;
    Log::Debug("UAPlugin : adUnit {0} {1}.", ad.AdUnitIdentifier, isRewarded ? "dismissed" : "is closed");
    isPlaying = false;
    const AdsUnitPtr unit = Convert(ad, type);
    unit->m_Need_Reward = std::exchange(receiveReward, false);
    AdEvents().ProcessAdsPlayFinished(unit, nullptr);
    if (isRewarded) AdEvents().ProcessAdsWatched(unit);
    HandleLoad(type);
}

}

namespace Game {

void AddInHouseAds(Feature& feature) {
    using namespace Bridgekit;
    feature.Add(AdsProviderRow{AdsProviderOrder::InHouse, Constants::UA, [] { return std::make_shared<UaPlugin>(); }});
}

}
