#pragma once
// The one way in which the game shows an ad. It owns the ad providers, keeps the units that they have loaded, and plays
// the one that pays best.
//
//   if (AdsManager* ads = SDK::GetInstance().m_AdsManager.Get(); ads && ads->IsRewardReady())
//       ads->PlayReward({this, [this](bool earned) { ... }}, placement);
//
// Every play has exactly one outcome, which arrives in a later update and never inside the call. The outcome is false
// when nothing was ready, the ad had expired or failed to appear, or the player broke a rewarded video off. The game is
// paused while a full-screen ad shows, and has resumed when the outcome arrives.
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "framework/Manager.h"
#include "platform/data/OrderedMap.h"
#include "plugins/ads/IAdsProvider.h"

namespace Bridgekit {

// A feature adds a provider with feature.Add(AdsProviderRow{...}). Providers start, and win ties, in the order below.
enum class AdsProviderOrder { InHouse, Mediation };
struct AdsProviderRow {
    AdsProviderOrder order;
    std::string name;  // the plugin name in its units
    Platform::Query<std::shared_ptr<IAdsProvider>> create;
};

class AdsManager : public Framework::Manager<AdsManager> {
public:
    using Outcome = Platform::Callback<bool>;

    void Initialize(bool isLowPowerDevice);
    void Update(float delta);
    void Clear();  // stops listening to the providers

    // Full-screen ads. Rewarded videos load by themselves; the first interstitial needs HandleLoad.
    void HandleLoad(AD_Type type);
    bool IsRewardReady() const { return IsReady(rewarded); }
    bool IsInterstitialReady() const { return IsReady(interstitial); }
    void PlayReward(Outcome onEnd, const std::string& placement);        // true: the reward was earned
    void PlayInterstitial(Outcome onEnd, const std::string& placement);  // true: the ad was shown
    // Tells a failed play's caller whether the player has seen the ad and broken it off, or never got one.
    bool HasAppeared() const { return hasAppeared; }

    // Banners and medium rectangles
    void ShowBanner() { Show(banner); }
    void HideBanner() { Hide(banner); }
    void ShowMrec() { Show(mrec); }
    void HideMrec() { Hide(mrec); }
    void UpdateBannerPosition(float x, float y);
    void UpdateMRECPosition(float x, float y);
    void SetBannerWidth(float width);

    // Offer walls
    bool IsOfferwallReady(const std::string& pluginName) const;
    bool ShowOfferwall(const std::string& pluginName, int waitMs, Outcome beforeShow, Outcome afterShow);
    void SpendCurrency();

    // Providers
    void EnablePlugin(const std::string& pluginName);
    void DisablePlugin(const std::string& pluginName) { disabledPlugins.insert(pluginName); }
    void SetMuted(bool muted);
    bool IsMuted() const;

    // For the debug tools
    void SetTestDeviceAdvertisingIdentifiers(const std::string& adid);
    int RewardBufferCount() const { return static_cast<int>(rewarded.ready.size()); }
    int InterstitialBufferCount() const { return static_cast<int>(interstitial.ready.size()); }
    std::string RewardVideoStatus() const { return StatusOf(rewarded); }
    std::string InterstitialStatus() const { return StatusOf(interstitial); }
    // Values above 0 replace the real ones in the discard query.
    void SetDummyRevenue(double revenue) { dummyRevenue = revenue; }
    void SetDummyAdsPlayedCount(int count) { dummyAdsPlayedCount = count; }

    void OnFrame() override;
    void OnDestroy() override { Clear(); }

private:
    struct PendingPlay {
        std::string pluginName;
        Outcome onEnd;
    };
    struct FullScreen {
        AD_Type type;
        const char* formatName;
        std::vector<AdsUnitPtr> ready;  // best first
        std::optional<PendingPlay> play;
    };
    struct Inline {
        AD_Type type;
        void (IAdsProvider::*show)();
        void (IAdsProvider::*hide)();
        IAdsProvider* provider = nullptr;  // the one that shows it
        bool isShowing = false, showWhenOtherAdsClosed = false;
    };

    void InitializeProviders(bool isLowPowerDevice);
    IAdsProvider* FindProvider(const std::string& pluginName) const;
    FullScreen* FindFormat(AD_Type type);

    // The server's settings
    void CountDownToRefresh(float delta);
    void FetchSplitter();
    void FetchBiddingSettings();

    // Loading
    void OnAdsLoadFinish(const AdsUnitPtr& unit, const SDKError* error);
    void QueryAdsDispose(const AdsUnitPtr& unit);
    void Keep(const AdsUnitPtr& unit);
    void ReloadLater(const AdsUnitDefine& unit);
    bool DisposeAds(const AdsUnitDefine& unit);

    // Playing
    bool IsReady(const FullScreen& format) const;
    static std::string StatusOf(const FullScreen& format);
    void Play(FullScreen& format, Outcome onEnd, const std::string& placement);
    bool StartPlay(FullScreen& format, const AdsUnitDefine& unit, Outcome onEnd, const std::string& placement);
    void EndPlay(FullScreen& format, const AdsUnitDefine& unit, bool success);
    void QueueOutcome(Outcome onEnd, bool success);
    void OnAdsPlayFinish(const AdsUnitPtr& unit, const SDKError* error);
    void OnAdsAvailabilityChanged(const AdsUnitPtr& unit, bool newState);
    void OnAdsWatched(const AdsUnitPtr& unit);
    void OnAdsClick(const AdsUnitPtr& unit);
    void OnAdsImpression(const AdsUnitPtr& unit);

    void Show(Inline& ad);
    void Hide(Inline& ad);

    Platform::OrderedMap<std::string, std::shared_ptr<IAdsProvider>> providers;
    std::set<std::string> disabledPlugins;
    FullScreen rewarded{AD_Type::RewardVideo, "Rewarded"}, interstitial{AD_Type::Interstitial, "Interstitial"};
    Inline banner{AD_Type::Banner, &IAdsProvider::ShowBanner, &IAdsProvider::HideBanner};
    Inline mrec{AD_Type::Mrec, &IAdsProvider::ShowMRec, &IAdsProvider::HideMRec};
    std::vector<Platform::Callback<>> callbackQueue;
    bool hasAppeared = false;  // the ad of the last play

    std::map<std::pair<AD_Type, std::string /*network*/>, int> disposedInARow;
    std::map<std::pair<AD_Type, std::string /*provider*/>, int> playedCounts;

    double noOpEcpmFloor = 0;  // no unit below this revenue plays
    int64_t reloadDelayMs = 10'000;
    bool isDisposeEnabled = true;
    double uaSplitterRate = 0;  // the share of plays in which the in-house network competes; at 0 it never plays
    double uaSplitterEcpmFloor = 0;
    float secondsToRefresh = 0;

    double dummyRevenue = 0;
    int dummyAdsPlayedCount = 0;
};

}
