#pragma once
// The ad provider over the in-house client. It turns the client's events into those of the plugin layer, and loads
// again after every play and, with a growing pause, after every failure. It serves rewarded videos and interstitials
// only.
#include <string>
#include <vector>

#include "ads/inhouse/UaAdvertisement.h"
#include "plugins/ads/IAdsProvider.h"

namespace Bridgekit {

class UaPlugin : public IAdsProvider {
public:
    static constexpr const char *InterstitialUnitId = "test-interstitial-unit-id",
                                *RewardedVideoUnitId = "test-rewarded-video-unit-id";

    void Initialize() override;
    void DisposePlugin(const std::string&) override {}

    void HandleLoad(AD_Type type) override;
    std::vector<AdsUnitPtr> PreloadAds() override { return {}; }
    bool IsAdsReady(const AdsUnitDefine* unit) const override;
    bool PlayAds(const AdsUnitDefine& unit, const std::string& placement) override;
    bool DisposeAd(const AdsUnitDefine&) override { return false; }
    // These describe the ad that loaded last, also after it was shown.
    double GetLoadedAdRevenue(AD_Type type) const override;
    std::string GetAdExtraData(AD_Type type) const override;

    void ShowBanner() override {}
    void HideBanner() override {}
    void ShowMRec() override {}
    void HideMRec() override {}
    void UpdateBannerPosition(float, float) override {}
    void UpdateMRECPosition(float, float) override {}
    void SetBannerWidth(float) override {}

    void SpendCurrency() override {}
    void SetMuted(bool muted) override;
    bool IsMuted() const override;
    void SetTestDeviceAdvertisingIdentifiers(const std::string& adid) override;

private:
    using UaAdInfo = Brightwell::Ad::UA::UaAdInfo;
    struct Pipeline {
        AD_Type type;
        bool needsLoad = false;  // a reload waits for its countdown
        int leftTicks = 0, retryCount = 0;
        double loadedRevenue = 0;
        std::string extraData;
    };
    const Pipeline* FindPipeline(AD_Type type) const;

    void Subscribe(auto& events, Pipeline& pipeline);
    void OnSdkInitializedEvent();
    void OnTickUpdate();
    void OnLoaded(Pipeline& pipeline, const UaAdInfo& ad);
    void OnLoadFailed(Pipeline& pipeline, const std::string& unitId);
    void OnFailedToDisplay(AD_Type type, const UaAdInfo& ad);
    void OnHidden(AD_Type type, const UaAdInfo& ad);
    AdsUnitPtr Convert(const UaAdInfo& ad, AD_Type type) const;

    Pipeline interstitial{AD_Type::Interstitial}, rewarded{AD_Type::RewardVideo};
    bool isPlaying = false;
    bool receiveReward = false;  // the video that is showing has granted its reward
};

}
