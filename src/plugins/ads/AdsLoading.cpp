// How a loaded unit reaches its ready list. The server may have a mediation unit discarded, in hope of a better one.
#include <algorithm>
#include <climits>

#include "plugins/SDK.h"
#include "plugins/ads/AdDispatcher.h"
#include "plugins/ads/AdsEventReporter.h"
#include "plugins/ads/AdsManager.h"
#include "protocol/error_code.pb.h"
#include "protocol/ua_platform_api.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/DelayActionManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/PluginEvents.h"

namespace Bridgekit {

using namespace Platform;

namespace {

constexpr int disposedMaxCount = 5;  // the fifth unit in a row is kept

std::string FormatAdsUnitDefineInfo(const AdsUnitDefine& unit) {
    return Format(
        "Plugin: {0}\nAdFormat: {1}\nAdUnitIdentifier: {2}\nNetworkName: {3}\nNetworkPlacement: {4}\n"
        "CreativeIndentifier: {5}\nRevenue: {6}\nRevenuePrecision: {7}\nDspName: {8}\n",
        unit.m_PluginName, NameOf(unit.m_Type), unit.m_AdUnitIdentifier, unit.m_NetworkName, unit.m_NetworkPlacement,
        unit.m_CreativeIdentifier, unit.m_EcpmFloor, unit.m_RevenuePrecision, unit.m_DspName);
}

Protocol::CGetAdvertisementBidding BiddingRequest(const AdsUnitDefine& unit, double revenue, int playedCount) {
    Protocol::CGetAdvertisementBidding request;
    request.set_plugin_name(Protocol::Max);
    request.set_ad_format(unit.m_Type == AD_Type::RewardVideo ? Protocol::RewardedVideoAd : Protocol::InterstitialAd);
    request.set_ad_unit_identifier(unit.m_AdUnitIdentifier);
    request.set_network_name(unit.m_NetworkName);
    request.set_network_placement(unit.m_NetworkPlacement);
    request.set_placement(unit.m_Placement);
    request.set_creative_identifier(unit.m_CreativeIdentifier);
    request.set_revenue(revenue);
    request.set_revenue_precision(unit.m_RevenuePrecision);
    request.set_dsp_name(unit.m_DspName);
    request.set_session_impressions(playedCount);
    return request;
}

}

AdsManager::FullScreen* AdsManager::FindFormat(AD_Type type) {
    return type == AD_Type::RewardVideo ? &rewarded : type == AD_Type::Interstitial ? &interstitial : nullptr;
}

void AdsManager::HandleLoad(AD_Type type) {
    for (const auto& [name, provider] : providers) provider->HandleLoad(type);
}

void AdsManager::OnAdsLoadFinish(const AdsUnitPtr& unit, const SDKError* error) {
    if (error && !error->IsSuccess() && error->err != Constants::kErrorDelayed)
        return Sdk::EventManager::Trigger(Sdk::AdsLoadFailEvent{});
    if (!unit) return SDK::FormatDebug("the coming unit is nulllllllllllll");

    if (!isDisposeEnabled || unit->m_PluginName == Constants::UA) return Keep(unit);
    if (unit->m_PluginName != Constants::MAX) {
        Log::Error("AdsManager : Query bidding failed: Unsupported plugin {0}", unit->m_PluginName);
        return Keep(unit);
    }
    if (!FindFormat(unit->m_Type)) {
        Log::Error("AdsManager : Query bidding failed: Unsupported ad format: {0}", NameOf(unit->m_Type));
        return Keep(unit);
    }
    try {
        QueryAdsDispose(unit);
    } catch (const std::exception& failure) {
        Log::Error("AdsManager : request bidding failed: {0}", failure.what());
        Keep(unit);
    }
}

void AdsManager::QueryAdsDispose(const AdsUnitPtr& unit) {
    const double revenue = dummyRevenue > 0 ? dummyRevenue : unit->m_EcpmFloor;
    const int played = dummyAdsPlayedCount > 0 ? dummyAdsPlayedCount : playedCounts[{unit->m_Type, unit->m_PluginName}];
    Log::Debug("AdsManager : Query bidding with revenue: {0}, playedCount: {1}, info:{2}", revenue, played,
               FormatAdsUnitDefineInfo(*unit));

    auto onAnswer = [this, unit](const Protocol::SGetAdvertisementBidding& answer) {
        Log::Debug("AdsManager : Query bidding succeed: result is {0}", answer.is_discard());
        AdsEventReporter::ReportAdsQueryDisposing({.adProviderName = unit->m_PluginName,
                                                   .adUnitId = unit->m_AdUnitIdentifier,
                                                   .adUnitType = FindFormat(unit->m_Type)->formatName,
                                                   .revenue = unit->m_EcpmFloor,
                                                   .revenuePrecision = unit->m_RevenuePrecision,
                                                   .adCreativeId = unit->m_CreativeIdentifier,
                                                   .networkName = unit->m_NetworkName,
                                                   .userEcpmFloor = answer.user_ecpm_floor(),
                                                   .disposeRate = answer.discard_rate(),
                                                   .disposed = answer.is_discard(),
                                                   .countryEcpmFloor = uaSplitterEcpmFloor,
                                                   .modelId = answer.extra_data().model_id(),
                                                   .instanceId = unit->m_InstanceId});
        answer.is_discard() && DisposeAds(*unit) ? ReloadLater(*unit) : Keep(unit);
    };
    auto onError = [this, unit](Protocol::ErrorCode code, const std::string& message, const auto*) {
        Log::Debug("AdsManager : Query bidding failed: {0} - {1}", code, message);
        Keep(unit);
    };
    Sdk::APIManager::Instance().Send<Protocol::CGetAdvertisementBidding, Protocol::SGetAdvertisementBidding>(
        BiddingRequest(*unit, revenue, played), {this, onAnswer}, {this, onError});
}

bool AdsManager::DisposeAds(const AdsUnitDefine& unit) {
    IAdsProvider* provider = FindProvider(unit.m_PluginName);
    return ++disposedInARow[{unit.m_Type, unit.m_NetworkName}] < disposedMaxCount && provider &&
           provider->DisposeAd(unit);
}

void AdsManager::ReloadLater(const AdsUnitDefine& unit) {
    auto reload = [this, type = unit.m_Type, name = unit.m_PluginName] {
        if (IAdsProvider* provider = FindProvider(name); provider && !disabledPlugins.contains(name))
            provider->HandleLoad(type);
    };
    Sdk::DelayActionManager::DebounceInMainThread(Format("{0}-{1}", NameOf(unit.m_Type), unit.m_PluginName),
                                                  static_cast<int>(std::clamp<int64_t>(reloadDelayMs, 0, INT_MAX)),
                                                  Callback<>(this, reload));
}

void AdsManager::Keep(const AdsUnitPtr& unit) {
    disposedInARow[{unit->m_Type, unit->m_NetworkName}] = 0;
    FullScreen* format = FindFormat(unit->m_Type);
    if (!format) return;
    format->ready.push_back(unit);
    AdDispatcher::SortAdUnits(format->ready);
}

}
