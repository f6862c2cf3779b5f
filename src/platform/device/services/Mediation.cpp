/*
 * Plays ad mediation with a map of units and a single slot for the ad on show. Load fills a unit
 * after a delay, Show takes the ad out again, and Present hands it to a screen or plays it through
 * without one, as the chosen outcome says. Listeners learn the results from onReport. Header
 * bidding answers on its own, while the bridge turns some of the reports into JSON messages for a
 * node.
 */
#include "platform/device/services/Mediation.h"

#include <algorithm>
#include <utility>

#include "platform/Cover.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "platform/net/Http.h"
#include "platform/scene/Node.h"

namespace Platform {

namespace {

constexpr double adLoadSeconds = 0.5, adLoadTimeoutSeconds = 5, rewardedSpotSeconds = 6, interstitialSpotSeconds = 3,
                 lateSeconds = 8;
// Indexed by AdFormat, so the order must match the enum: Rewarded is 1 and gives "REWARDED".
constexpr const char* adFormatNames[] = {"INTER", "REWARDED", "BANNER", "MREC"};

}

// ---- Starting

void Mediation::Initialize() {
    // SetSdkKey must come before this. After a failed start isInitialized stays false, and loads
    // end with "not initialized".
    if (!Connect() || !hasKey) return Log::Warning("The mediation service has not started");
    Later([this] {
        isInitialized = true;
        onInitialized.Raise();
    });
}

void Mediation::SetTestDevices(const std::vector<std::string>& advertisingIds) {
    for (const std::string& id : advertisingIds) Note("test-device {0}", id);
}

// ---- Loading

void Mediation::SetLocalExtraParameter(const std::string& unitId, const std::string& key, const std::string& value) {
    Note("extra {0} {1}={2}", unitId, key, value);
}

void Mediation::Load(AdFormat format, const std::string& unitId) {
    Note("load {0}", unitId);
    Unit& unit = units[unitId];
    unit.format = format;
    // A load that is already running serves this call too, so both get one report between them.
    if (std::exchange(unit.isLoading, true)) return;
    // This only picks the waiting time, 0.5 or 5 seconds. FinishLoad judges again, so a network
    // that returns during the 5 seconds still brings an ad.
    const bool canFill = outcome != Outcome::NoFill && Http::Reachability() != 0;
    Later([this, unitId] { FinishLoad(unitId); }, canFill ? adLoadSeconds : adLoadTimeoutSeconds);
}

void Mediation::FinishLoad(const std::string& unitId) {
    Unit& unit = units[unitId];
    // Cleared before the report, so that a listener can start the next load from within it.
    unit.isLoading = false;
    const char* error = !isInitialized               ? "not initialized"
                        : Http::Reachability() == 0  ? "no network"
                        : outcome == Outcome::NoFill ? "no fill"
                                                     : nullptr;
    if (error) {
        // A failed load also discards an ad that an earlier load had brought.
        unit.ad.reset();
        return onReport.Raise({unit.format, AdEvent::LoadFailed, unitId, std::nullopt, error});
    }
    // An ad still held is reported again unchanged, with its old revenue and creative. New ads
    // take the creatives in turn: 0, 1, 2, 0.
    if (!unit.ad) {
        unit.creative = adsLoaded++ % DeviceScreens::creativeCount;
        unit.ad = AdInfo{.adUnitId = unitId,
                         .adFormat = adFormatNames[static_cast<int>(unit.format)],
                         .networkName = "Lane Traders",
                         .networkPlacement = "lane-" + unitId,
                         .placement = unit.placement,
                         .creativeId = Format("spot-{0}", unit.creative),
                         .revenuePrecision = "exact",
                         .revenue = revenue};
    }
    onReport.Raise({unit.format, AdEvent::Loaded, unitId, unit.ad});
}

bool Mediation::IsReady(const std::string& unitId) const {
    if (outcome == Outcome::Expired || outcome == Outcome::NoFill) return false;
    auto unit = units.find(unitId);
    // A unit whose ad is on show is not ready, even if its next ad has loaded meanwhile.
    return unit != units.end() && unit->second.ad && !(showing && showing->adUnitId == unitId);
}

void Mediation::Dispose(const std::string& unitId) {
    Note("dispose {0}", unitId);
    Unit& unit = units[unitId];
    unit.ad.reset();
    // This cancels a late show that is still waiting, because its timer presents nothing once the
    // flag is down.
    unit.isLate = false;
}

// ---- Full-screen ads

void Mediation::Show(const std::string& unitId, const std::string& placement) {
    Note("show {0} {1}", unitId, placement);
    // Must be asked before the ad is taken out below, or the unit would never be ready.
    const bool isReady = IsReady(unitId);
    Unit& unit = units[unitId];
    // The ad is used up whatever the outcome, so another show needs another load. Without an ad, a
    // bare record with the unit's id stands in for the failure report.
    AdInfo ad = std::exchange(unit.ad, std::nullopt).value_or(AdInfo{.adUnitId = unitId});
    ad.placement = placement;
    if (outcome == Outcome::Lose) return;
    if (outcome == Outcome::Late) {
        unit.isLate = true;
        return Later(
            [this, unitId, ad] {
                Unit& late = units[unitId];
                if (std::exchange(late.isLate, false)) Present(late.format, ad, late.creative);
            },
            lateSeconds);
    }
    if (isReady && !showing && outcome != Outcome::Fail) return Present(unit.format, ad, unit.creative);
    Later([this, report = AdReport{unit.format, AdEvent::DisplayFailed, unitId, ad, "the ad cannot be shown"}] {
        onReport.Raise(report);
    });
}

void Mediation::Present(AdFormat format, const AdInfo& ad, int creative) {
    // The slot is taken before the ad appears, so a second Show in between is reported as failed.
    showing = AdReport{format, AdEvent::Displayed, ad.adUnitId, ad};
    const bool isRewarded = format == AdFormat::Rewarded;
    const DeviceScreens::Spot spot{
        .creative = creative,
        .seconds = isRewarded ? rewardedSpotSeconds : interstitialSpotSeconds,
        .isRewarded = isRewarded,
        .onCompleted = {this, [this, isRewarded] { isRewarded ? Report(AdEvent::RewardReceived) : void(); }},
        .onClicked = {this, [this] { Report(AdEvent::Clicked); }},
        .onClosed = {this, &Mediation::Close}};

    // The outcome is fixed here, so switching it while the ad runs does not change how this ad
    // ends.
    auto appear = [this, spot, chosen = outcome] {
        if (chosen == Outcome::Ask && !DeviceScreens::Get().openSpot(spot)) {
            // The slot is emptied before the report, so a listener that reacts by showing another
            // ad finds it free.
            AdReport failure = *std::exchange(showing, std::nullopt);
            failure.event = AdEvent::DisplayFailed;
            failure.error = "there is no screen for the ad";
            return onReport.Raise(failure);
        }
        CoverGame(true);
        Report(AdEvent::Displayed);
        Report(AdEvent::RevenuePaid);
        // With Ask the screen calls the spot's callbacks itself.
        if (chosen == Outcome::Ask) return;
        // Watch on a rewarded ad reports Displayed, RevenuePaid, RewardReceived and Hidden in that
        // order. Skip leaves out RewardReceived.
        Later([spot, chosen] {
            if (chosen != Outcome::Skip) spot.onCompleted();
            spot.onClosed();
        });
    };
    Later(appear, 0);
}

void Mediation::Report(AdEvent event) {
    if (!showing) return;
    // Listeners get a copy, so the stored report keeps its event.
    AdReport report = *showing;
    report.event = event;
    onReport.Raise(report);
}

void Mediation::Close() {
    if (!showing) return;
    // The slot is freed and the game uncovered before Hidden goes out, so listeners find no ad
    // showing. A second close does nothing.
    AdReport report = *std::exchange(showing, std::nullopt);
    report.event = AdEvent::Hidden;
    CoverGame(false);
    onReport.Raise(report);
}

// ---- Banners and medium rectangles

void Mediation::CreateView(AdFormat format, const std::string& unitId, ViewPosition position) {
    Note("create {0} {1}", unitId, position == ViewPosition::Centered ? "centered" : "bottom-center");
    Load(format, unitId);
}

void Mediation::SetViewPlacement(const std::string& unitId, const std::string& placement) {
    Note("placement {0} {1}", unitId, placement);
    // A loaded ad keeps its old placement, and the next new one takes this.
    units[unitId].placement = placement;
}

void Mediation::ShowView(const std::string& unitId) {
    Note("show {0}", unitId);
    // Each call with a loaded ad reports revenue again. Without one, nothing is reported.
    if (const Unit& unit = units[unitId]; unit.ad)
        Later(
            [this, report = AdReport{unit.format, AdEvent::RevenuePaid, unitId, unit.ad}] { onReport.Raise(report); });
}

// ---- Header bidding

void HeaderBidding::Initialize(const Options& options) {
    Note("start {0} for {1}, logging {2}", options.appId, options.mediationNetwork, options.logging);
    isTestMode = options.testing;
    isWorking = Connect();
    if (!isWorking) Log::Warning("The header-bidding service has not started");
}

void HeaderBidding::RequestBid(const std::string& slotId, int width, int height, Callback<const Bid&> onAnswer) {
    Note("bid {0} {1}x{2}", slotId, width, height);
    // Unlike a load, a bid is decided at the request, and a network change before the answer does
    // not alter it. Before Initialize each bid is an error.
    const bool isError = !isWorking || Http::Reachability() == 0;
    Later([onAnswer, bid = Bid{isError, isError ? "no bid" : "bid-" + slotId}] { onAnswer(bid); });
}

// ---- The ad information bridge

void AdInfoBridge::Initialize(std::string receiverNode, const std::string& rewardedUnit,
                              const std::string& interstitialUnit, const std::string& bannerUnit) {
    if (!Connect()) return;
    receiver = std::move(receiverNode);
    watchedUnits = {rewardedUnit, interstitialUnit, bannerUnit};
    Mediation::Get().onReport.Add({this, &AdInfoBridge::OnReport});
}

void AdInfoBridge::Dispose(const std::string& unitId) {
    if (Connect()) Mediation::Get().Dispose(unitId);
}

void AdInfoBridge::OnReport(const AdReport& report) {
    const char* method = report.event == AdEvent::Loaded      ? "OnLoaded"
                         : report.event == AdEvent::Displayed ? "OnImpression"
                         : report.event == AdEvent::Clicked   ? "OnClicked"
                                                              : nullptr;
    // Other events, reports without ad information and units not named in Initialize are dropped
    // here.
    if (!method || !report.info || std::ranges::find(watchedUnits, report.adUnitId) == watchedUnits.end()) return;
    JsonValue message;
    message.Set("ad_unit_id", report.adUnitId);
    message.Set("creative_id", report.info->creativeId);
    message.Set("network_name", report.info->networkName);
    message.Set("ecpm", report.info->revenue);
    // The node is looked up for each message, so it may be created after Initialize. If it or its
    // receiver component is missing, the message is dropped.
    Node* node = Node::Root().Find(receiver);
    if (auto* target = node ? node->Get<NativeMessageReceiver>() : nullptr)
        target->OnNativeMessage(method, WriteJson(message));
}

}
