#pragma once
#include <string>

#include "ads/inhouse/UaAdvertisement.h"
#include "framework/Singleton.h"

namespace Brightwell::Ad::UA {

// Reports every load, impression and click of an in-house ad to the attribution service.
class UaInfoReportCallback : public Framework::Singleton<UaInfoReportCallback> {
public:
    static void Setup();  // a second call leaves one subscription for each event
    static std::string Convert(const char* adType, const UaAdInfo& adInfo);

private:
    using UnitId = const std::string&;
    void OnInterstitialLoadedEvent(UnitId, const UaAdInfo& ad) { Report("loaded", "Interstitial", ad); }
    void OnInterstitialDisplayedEvent(UnitId, const UaAdInfo& ad) { Report("impression", "Interstitial", ad); }
    void OnInterstitialClickedEvent(UnitId, const UaAdInfo& ad) { Report("clicked", "Interstitial", ad); }
    void OnRewardedAdLoadedEvent(UnitId, const UaAdInfo& ad) { Report("loaded", "Rewarded", ad); }
    void OnRewardedAdDisplayedEvent(UnitId, const UaAdInfo& ad) { Report("impression", "Rewarded", ad); }
    void OnRewardedAdClickedEvent(UnitId, const UaAdInfo& ad) { Report("clicked", "Rewarded", ad); }
    void Report(const char* kind, const char* adType, const UaAdInfo& ad);
};

}
