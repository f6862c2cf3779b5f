#pragma once
#include <string>
#include <vector>

#include "plugins/IServiceProvider.h"
#include "plugins/ads/AdsUnitDefine.h"

namespace Bridgekit {

// A source of ads. It reports loads and plays through the facade's AdsEventDispatcher. Once PlayAds has returned true,
// it must report the end of that play, with an error if the ad never appeared.
class IAdsProvider : public IServiceProvider {
public:
    std::string ToString() const { return "[AdProvider.Config myDefine:" + m_PluginDefine.ToString() + "]"; }

    virtual void Initialize() = 0;

    // Loading and playing
    virtual void HandleLoad(AD_Type type) = 0;
    virtual std::vector<AdsUnitPtr> PreloadAds() = 0;
    virtual bool IsAdsReady(const AdsUnitDefine* unit) const = 0;  // null asks for the offer wall
    virtual double GetLoadedAdRevenue(AD_Type type) const = 0;
    virtual std::string GetAdExtraData(AD_Type) const { return {}; }  // JSON that the bidding report passes on
    virtual bool PlayAds(const AdsUnitDefine& unit, const std::string& placement) = 0;
    virtual bool DisposeAd(const AdsUnitDefine& unit) = 0;

    // Banners and medium rectangles
    virtual void ShowBanner() = 0;
    virtual void HideBanner() = 0;
    virtual void ShowMRec() = 0;
    virtual void HideMRec() = 0;
    virtual void UpdateBannerPosition(float x, float y) = 0;
    virtual void UpdateMRECPosition(float x, float y) = 0;
    virtual void SetBannerWidth(float width) = 0;

    virtual void SpendCurrency() = 0;
    virtual void SetMuted(bool muted) = 0;
    virtual bool IsMuted() const = 0;
    virtual void SetTestDeviceAdvertisingIdentifiers(const std::string& adid) = 0;

protected:
    int rewardWeight = 0, interstitialWeight = 0, maxRetryTimes = 0;
    float retryCacheWaitSeconds = 0, startPlayAdsTime = 0;
    AD_PlayingProgress videoPlayProgress = AD_PlayingProgress::Idle;
};

}
