#pragma once
// Stands between the game's ad rules and the ads manager. It runs the gates that AdSubSystem registers, starts the
// plays, tells analytics about all of it, and sweeps the placement monitors. Screens talk to AdSubSystem instead.
#include <array>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "platform/data/OrderedMap.h"
#include "plugins/ads/AdsUnitDefine.h"

namespace Protocol {
enum CommonMonetizationAdEventType : int;
enum CommonMonetizationAdEventFailedReason : int;
}

namespace Game {

class AdPlacementMonitor;

class AdLogicManager : public Manager<AdLogicManager> {
public:
    using Reason = Protocol::CommonMonetizationAdEventFailedReason;
    using FailDelegate = Query<bool, std::string_view /*placement*/>;  // true if the ad must not show
    using Outcome = Callback<bool>;
    enum class Report { Nothing, Failure };  // what analytics hears of a gate

    // ---- Gates. They run in the order of their reasons, and the first that fails gives the reason.

    void RegisterFailDelegate(Bridgekit::AD_Type type, Reason reason, FailDelegate check);
    bool ShouldShowRV(std::string_view placement, Report report);
    bool ShouldShowInterstitial(std::string_view placement, Report report);
    bool ShouldShowBanner(std::string_view placement) const;
    bool ShouldShowMrec(std::string_view placement) const;
    bool ShouldShowOfferWall(std::string_view placement) const;

    // ---- Plays. These two do not ask the gates. `done` is called exactly once, and never inside the call.

    void PlayRV(std::string_view placement, Outcome done);
    void PlayInterstital(std::string_view placement, Outcome done);

    // These ask the gates first. When one fails they return false and call nothing.
    bool TryShowRewardedVideoInternal(std::string_view placement, Outcome done);
    bool TryShowInterstitialInternal(std::string_view placement, Outcome done);
    bool TryShowBannerInternal(std::string_view placement);
    bool TryShowMrecrInternal(std::string_view placement);
    bool TryShowOfferWallInternal(std::string_view placement, const std::string& offerWall, int waitMs,
                                  Outcome beforeShow, Outcome afterShow);

    // An ad or a purchase has started. Reading the flag clears it.
    bool TakeSpecialOrder() { return std::exchange(specialOrder, false); }
    void SetSpecialOrder(bool value) { specialOrder = value; }

    // ---- The day's videos, for the outside analytics services

    static void AddRewardWatchCount();

    // ---- Monitors

    void RegisterPlacementMonitor(AdPlacementMonitor& monitor);
    void UnregisterPlacementMonitor(AdPlacementMonitor& monitor);
    void SweepMonitors();         // runs ten times a second
    int ValidShouleTotalCnt = 0;  // exposures since the start

    void InitImmediately() override;

private:
    using EventType = Protocol::CommonMonetizationAdEventType;
    static constexpr size_t ReasonCount = 13;
    using Gates = std::array<FailDelegate, ReasonCount>;
    enum class Details { None, Player };  // what the events of a play carry
    struct Refusal {
        EventType event{};
        Reason reason{};
        double due = 0;  // real time; 0 once it has been sent
    };

    const Gates& GatesOf(Bridgekit::AD_Type type) const { return fails[static_cast<size_t>(type)]; }
    bool Passes(Bridgekit::AD_Type type, std::string_view placement, std::string_view logText) const;
    void ReportRefusal(std::string_view placement, EventType event, Reason reason, int delayMs);
    void SendDueRefusals();

    void StartVideo(const std::string& placement, Details details, Outcome done);
    void StartInterstitial(const std::string& placement, Details details, Outcome done);
    void TryLoadInterstitials();

    std::array<Gates, static_cast<size_t>(Bridgekit::AD_Type::Count)> fails;
    OrderedMap<std::string, Refusal> refusals;  // by placement
    std::vector<Ref<AdPlacementMonitor>> monitorRV, monitorsInSweep;
    bool specialOrder = false;
};

}

extern template class Framework::Manager<Game::AdLogicManager>;
