#pragma once
// The ad provider over the mediation service. It has one unit for each format, turns the service's reports into the
// plugin layer's events, and loads a unit again after every use and every failure.
#include <map>
#include <memory>
#include <string>

#include "platform/device/services/Mediation.h"
#include "platform/time/Timers.h"
#include "plugins/ads/IAdsProvider.h"

namespace Bridgekit {

struct MAXConfigInfo;

class MaxPlugin : public IAdsProvider {
public:
    // These preferences keep the revenue of the last loaded ad.
    static constexpr const char *RewardedVideoRevenueKey = "ADS_REWARDED_VIDEO_REVENUE",
                                *InterstitialRevenueKey = "ADS_INTERSTITIAL_REVENUE";

    void Initialize() override;
    void DisposePlugin(const std::string&) override {}

    void HandleLoad(AD_Type type) override;
    std::vector<AdsUnitPtr> PreloadAds() override { return {}; }
    bool IsAdsReady(const AdsUnitDefine* unit) const override;
    double GetLoadedAdRevenue(AD_Type type) const override;
    bool PlayAds(const AdsUnitDefine& unit, const std::string& placement) override;
    bool DisposeAd(const AdsUnitDefine& unit) override;

    void ShowBanner() override { Service().ShowView(banner.id); }
    void HideBanner() override { Service().HideView(banner.id); }
    void ShowMRec() override { Service().ShowView(mrec.id); }
    void HideMRec() override { Service().HideView(mrec.id); }
    void UpdateBannerPosition(float x, float y) override { Service().MoveView(banner.id, x, y); }
    void UpdateMRECPosition(float x, float y) override { Service().MoveView(mrec.id, x, y); }
    void SetBannerWidth(float width) override { Service().SetViewWidth(banner.id, width); }

    void SpendCurrency() override {}
    void SetMuted(bool muted) override { Service().SetMuted(muted); }
    bool IsMuted() const override { return Service().IsMuted(); }
    void SetTestDeviceAdvertisingIdentifiers(const std::string& adid) override;

    // The id ties all reports about one load together. It is empty for a unit that has not begun to load.
    std::string GetAdInstanceId(const std::string& adUnitIdentifier) const;

    // Each store has its own units. The first two throw if a full-screen format has none.
    void SetupAndroidAdUnits(const MAXConfigInfo& config);
    void SetupIosAdUnits(const MAXConfigInfo& config);
    void SetupAmazonAdUnits(const MAXConfigInfo& config);

private:
    struct Unit {
        AD_Type type;
        Platform::AdFormat format;
        const char* word;  // for the log
        std::string id;
        std::string bidSlot;  // a header bid precedes the next load if this is not empty
        double revenue = 0;   // of the last loaded ad
        bool hasLoaded = false;

        bool IsFullScreen() const { return type == AD_Type::RewardVideo || type == AD_Type::Interstitial; }
    };

    static Platform::Mediation& Service() { return Platform::Mediation::Get(); }
    const Unit* FindUnit(AD_Type type) const;
    Unit* FindFullScreen(AD_Type type);

    void SetupAdUnitIds(const MAXConfigInfo& config);
    void SetupHeaderBidding();
    void OnSdkInitialized();
    void Update();
    void EndLostPlay();

    void RequestLoad(Unit& unit);
    void StartLoad(Unit& unit);
    void Load(const Unit& unit);

    void OnReport(const Platform::AdReport& report);
    void OnLoaded(Unit& unit, const Platform::AdReport& report);
    void OnLoadFailed(Unit& unit, const Platform::AdReport& report);
    void OnDisplayFailed(Unit& unit, const Platform::AdReport& report);
    void OnHidden(Unit& unit, const Platform::AdReport& report);
    void OnRevenuePaid(const Platform::AdInfo& ad);
    AdsUnitPtr Convert(const std::optional<Platform::AdInfo>& info, AD_Type type) const;

    Unit rewarded{AD_Type::RewardVideo, Platform::AdFormat::Rewarded, "rewarded"};
    Unit interstitial{AD_Type::Interstitial, Platform::AdFormat::Interstitial, "inter"};
    Unit banner{AD_Type::Banner, Platform::AdFormat::Banner, "banner"};
    Unit mrec{AD_Type::Mrec, Platform::AdFormat::Mrec, "mrec"};
    std::map<std::string, std::string> adInstanceIds;
    bool receiveReward = false;  // the video that is showing has granted its reward
    Unit* playing = nullptr;     // until the service reports how it ended
    double lostSeconds = 0;      // for which it has shown nothing and reported nothing
    uint64_t toldPlayerId = 0;   // whose id the service has
};

}
