#pragma once
// The client of our own video ad network. It asks the game server for ads, downloads their videos one at a time into a
// cache, and plays them in a web view. It reports every step to UaSdkCallbacks, and runs on the main thread only.
// Banner operations are accepted and do nothing.
#include <array>
#include <cstdint>
#include <deque>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "ads/inhouse/UaAdvertisement.h"
#include "framework/Singleton.h"

namespace Protocol {
class CGetAdvertisement;
class SGetAdvertisement;
}

namespace Brightwell::Ad::UA {

class UaSdk : public Framework::Singleton<UaSdk> {
    using Text = const std::string&;
    using Type = UaAdvertisementType;

public:
    static constexpr uint64_t VideoOutputDirectorySizeLimitation = 200 << 20;
    static constexpr int RetryDelayWhenNoAds = 600;  // seconds

    void InitializeSdk();
    bool IsInitialized() const { return isInitialized; }
    void SetMuted(bool muted) { isMuted = muted; }
    bool IsMuted() const { return isMuted; }
    static std::string GetCountryCode();
    void SetTestDeviceAdvertisingIdentifiers(const std::vector<std::string>&) {}
    void SetUserId(Text) {}

    // A load does nothing while an ad of its type is ready, downloading or requested. The unit id selects nothing: it
    // only comes back in the events. An empty instance id stands for any ad, and shows the newest.
    void LoadRewardedAd(Text unitId) { Load(Type::RewardVideo, unitId); }
    void LoadInterstitial(Text unitId) { Load(Type::Interstitial, unitId); }
    bool IsRewardedAdReady(Text /*unitId*/, Text instanceId) const {
        return !!FindReady(Type::RewardVideo, instanceId);
    }
    bool IsInterstitialReady(Text /*unitId*/, Text instanceId) const {
        return !!FindReady(Type::Interstitial, instanceId);
    }
    void ShowRewardedAd(Text unitId, Text placement, Text instanceId) {
        Show(Type::RewardVideo, unitId, placement, instanceId);
    }
    void ShowInterstitial(Text unitId, Text placement, Text instanceId) {
        Show(Type::Interstitial, unitId, placement, instanceId);
    }

    // Banners
    void CreateBanner(Text, UaBannerPosition) {}
    void ShowBanner(Text) {}
    void HideBanner(Text) {}
    void UpdateBannerPosition(Text, float /*x*/, float /*y*/) {}
    void SetBannerWidth(Text, float) {}
    void SetBannerBackgroundColor(Text, float /*red*/, float /*green*/, float /*blue*/, float /*alpha*/) {}
    void SetBannerPlacement(Text, Text) {}
    float GetAdaptiveBannerHeight() const { return 0; }

    // Adds this device's ids and the ad's instance id to a tracking link.
    std::string AppendAdvertisingParameters(Text link, Text instanceId) const;
    static UaProperties GenerateAdvertisementProperties(Text unitId, Type type);
    static UaProperties GenerateAdvertisementProperties(const UaAdvertisement& ad, Text placement);

    // Files
    static std::string OutputPath();
    static std::string VideoOutputPath();
    static std::string VideoPath(const UaAdvertisement& ad);
    static void CheckAndCleanAdsDirectory();  // halves a cache that has reached its limit
    // The next ad with this video downloads it afresh. Until then it stays for the ready ads that share it.
    void DistrustVideo(const UaAdvertisement& ad) { distrustedVideos.insert(ad.VideoName); }

private:
    struct Ads {
        std::vector<UaAdPtr> list;  // downloading or ready, in the order of their arrival
        bool isRequesting = false;
    };
    Ads& AdsOf(Type type) { return ads[static_cast<size_t>(type)]; }
    UaAdPtr FindReady(Type type, Text instanceId) const;

    // Requesting and showing
    void FetchAdjustParameters();
    void Load(Type type, Text unitId);
    bool FillExtraRequestParams(Protocol::CGetAdvertisement& request);
    void OnAdvertisements(Type type, Text unitId, const Protocol::SGetAdvertisement& response);
    void OnDownloadEnded(const UaAdvertisementDownloadTask& task);
    void Show(Type type, Text unitId, Text placement, Text instanceId);

    // Downloading and the cache
    static void SetupTemplates();
    static void MarkUsed(const UaAdvertisement& ad);
    void Download(const UaAdPtr& ad);
    void OnTickUpdate();
    void DownloadWithRetry(int attempts);
    void DownloadVideo(Text link, int attempts);
    void EndAttempt(bool isSaved, int attempts);
    void CompleteDownload();

    std::array<Ads, 3> ads;  // by type
    std::deque<UaAdvertisementDownloadTask> downloadTasks;
    std::optional<UaAdvertisementDownloadTask> currentDownloadTask;
    std::set<std::string> downloadingAds;
    std::set<std::string> distrustedVideos;  // by file name
    std::string adid, gpsAdid, fireAdid, idfa;
    bool isInitialized = false, isMuted = false;
};

}
