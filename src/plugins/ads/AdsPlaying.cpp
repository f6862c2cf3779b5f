// How a full-screen ad is chosen and played, and how its one outcome gets back to the caller.
#include <algorithm>
#include <array>

#include "platform/core/Random.h"
#include "plugins/SDK.h"
#include "plugins/ads/AdDispatcher.h"
#include "plugins/ads/AdsEventReporter.h"
#include "plugins/ads/AdsManager.h"
#include "plugins/login/IUserLogin.h"
#include "sdk/api/APIManager.h"

namespace Bridgekit {

using namespace Platform;

namespace {

// Notes what the providers offer before one of their units is taken from the list.
void FindRevenues(const std::vector<AdsUnitPtr>& ready, AdsEventReporter::Bidding& bidding) {
    std::vector<std::string>& ids = bidding.allInstanceId.emplace();
    for (const AdsUnitPtr& unit : ready) {
        if (unit->m_PluginName == Constants::MAX) bidding.maxRevenue = unit->m_EcpmFloor;
        if (unit->m_PluginName == Constants::UA) bidding.uaRevenue = std::max(bidding.uaRevenue, unit->m_EcpmFloor);
        if (!std::ranges::count(ids, unit->m_InstanceId)) ids.push_back(unit->m_InstanceId);
    }
}

void LogToSocialNetwork(AD_Type type, AD_Event_Type event) {
    if (auto& login = SDK::GetInstance().loginService) login->LogAdEvent(type, event);
}

}

// ---- Choosing

bool AdsManager::IsReady(const FullScreen& format) const {
    auto isEligible = [this](const AdsUnitPtr& unit) {
        return unit->m_EcpmFloor >= noOpEcpmFloor && (uaSplitterRate > 0 || unit->m_PluginName != Constants::UA);
    };
    return std::ranges::any_of(format.ready, isEligible) && Sdk::APIManager::Instance().HasNetwork();
}

std::string AdsManager::StatusOf(const FullScreen& format) {
    std::string text;
    for (const AdsUnitPtr& unit : format.ready)
        text += Format("{0} | {1} | {2}\n", unit->m_PluginName, unit->m_EcpmFloor, unit->m_Weight);
    return text;
}

void AdsManager::PlayReward(Outcome onEnd, const std::string& placement) {
    hasAppeared = false;
    IsRewardReady() ? Play(rewarded, onEnd, placement) : QueueOutcome(onEnd, false);
}

void AdsManager::PlayInterstitial(Outcome onEnd, const std::string& placement) {
    hasAppeared = false;
    Play(interstitial, onEnd, placement);
}

void AdsManager::Play(FullScreen& format, Outcome onEnd, const std::string& placement) {
    const IAdsProvider* inHouse = FindProvider(Constants::UA);
    AdsEventReporter::Bidding bidding{.adUnitType = format.formatName,
                                      .countryEcpmFloor = uaSplitterEcpmFloor,
                                      .noOpEcpmFloor = noOpEcpmFloor,
                                      .uaBidding = uaSplitterRate > Random::Shared().Float(0, 1),
                                      .splitterRate = uaSplitterRate,
                                      .extraData = inHouse ? inHouse->GetAdExtraData(format.type) : ""};
    FindRevenues(format.ready, bidding);

    AdsUnitPtr unit;
    do {
        Log::Debug("Ad Choosing ad {0} ad COUNT is {1}", &format == &rewarded ? "Ready" : "Interstitial",
                   format.ready.size());
        unit = AdDispatcher::PickAdsUnitDefine(
            format.ready,
            {.ecpmFloor = noOpEcpmFloor, .uaBidding = bidding.uaBidding, .uaSplitterEnabled = uaSplitterRate > 0});
    } while (unit && disabledPlugins.contains(unit->m_PluginName));
    if (!unit) {
        AdsEventReporter::ReportBidding(bidding);
        return QueueOutcome(onEnd, false);
    }

    Log::Debug(&format == &rewarded ? "Ad in PlayReward :plugin:{0}, param : {1}, placement: {2}, type: {3}, ecpm: {4} "
                                    : "Ad in Interstitial :plugin:{0}, param : {1}, placement: {2}, type: {3} ",
               unit->m_PluginName, unit->m_PluginParam, unit->m_Placement, NameOf(unit->m_Type), unit->m_EcpmFloor);
    const bool hasStarted = StartPlay(format, *unit, onEnd, placement);
    LogToSocialNetwork(unit->m_Type, AD_Event_Type::Impression);
    bidding.adProviderName = unit->m_PluginName;
    bidding.adUnitId = unit->m_AdUnitIdentifier;
    bidding.adCreativeId = unit->m_CreativeIdentifier;
    bidding.winInstanceId = unit->m_InstanceId;
    AdsEventReporter::ReportBidding(bidding);
    if (!hasStarted) return;

    for (Inline* ad : &format == &rewarded ? std::array{&mrec, &banner} : std::array{&banner, &mrec}) {
        if (!ad->isShowing) continue;
        Hide(*ad);
        ad->showWhenOtherAdsClosed = true;
    }
}

// A play that starts ends an earlier one of its format. One that does not start leaves the earlier one alone.
bool AdsManager::StartPlay(FullScreen& format, const AdsUnitDefine& unit, Outcome onEnd, const std::string& placement) {
    std::optional<PendingPlay> loser = std::exchange(format.play, PendingPlay{unit.m_PluginName, onEnd});
    bool hasStarted = false;
    if (IAdsProvider* provider = FindProvider(unit.m_PluginName))
        Guarded("an ad provider's play", [&] { hasStarted = provider->PlayAds(unit, placement); });
    if (!hasStarted) std::swap(format.play, loser);
    if (loser) QueueOutcome(loser->onEnd, false);
    return hasStarted;
}

// ---- Ending

void AdsManager::EndPlay(FullScreen& format, const AdsUnitDefine& unit, bool success) {
    if (!format.play || format.play->pluginName != unit.m_PluginName) return;
    QueueOutcome(std::exchange(format.play, std::nullopt)->onEnd, success);
    callbackQueue.push_back({this, [this] {
                                 if (rewarded.play || interstitial.play) return;  // the callback has started another ad
                                 for (Inline* ad : {&banner, &mrec})
                                     if (std::exchange(ad->showWhenOtherAdsClosed, false)) Show(*ad);
                             }});
}

void AdsManager::QueueOutcome(Outcome onEnd, bool success) {
    callbackQueue.push_back({this, [onEnd, success] { onEnd(success); }});
}

void AdsManager::OnAdsPlayFinish(const AdsUnitPtr& unit, const SDKError* error) {
    Log::Debug("AdsManager.OnAdsPlayFinish ----> ads play finished for id:{0}, error is {1}", unit->m_PluginParam,
               error ? error->ToString() : "null");
    const bool wasShown = !error || error->IsSuccess();
    if (wasShown) ++playedCounts[{unit->m_Type, unit->m_PluginName}];
    FullScreen* format = FindFormat(unit->m_Type);
    if (!format) return;
    hasAppeared = wasShown;
    // The outcome of a rewarded video that was shown comes with the watched event.
    if (format == &interstitial || !wasShown) EndPlay(*format, *unit, wasShown);
    if (unit->m_DestorySelf) std::erase(format->ready, unit);
}

void AdsManager::OnAdsWatched(const AdsUnitPtr& unit) {
    Log::Debug("AdsManager.OnAdsWatched for placement {0}", unit->m_Placement);
    FullScreen* format = FindFormat(unit->m_Type);
    if (format == &rewarded) EndPlay(rewarded, *unit, unit->m_Need_Reward);
    if (format && unit->m_DestorySelf) std::erase(format->ready, unit);
}

void AdsManager::OnAdsClick(const AdsUnitPtr& unit) {
    Log::Debug("AdsManager.OnAdsClick for placement {0}", unit->m_Placement);
    LogToSocialNetwork(unit->m_Type, AD_Event_Type::Click);
}

void AdsManager::OnAdsImpression(const AdsUnitPtr& unit) {
    Log::Debug("AdsManager.OnAdsImpression for placement {0}", unit->m_Placement);
    LogToSocialNetwork(unit->m_Type, AD_Event_Type::Impression);
}

void AdsManager::OnAdsAvailabilityChanged(const AdsUnitPtr& unit, bool newState) {
    Log::Debug("AdsManager.OnAdsAvailabilityChanged ----> ads availability changed for id:{0}, new state is {1}",
               unit->m_PluginParam, newState);
}

}
