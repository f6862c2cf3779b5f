#pragma once
// The records of the plugin configuration, one class for each outside service.
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/Field.h"
#include "plugins/Constants.h"

namespace Bridgekit {

using InfoText = Platform::Field<std::string>;

struct KVPair {
    InfoText key{"key"}, value{"value"};
};
using KVPairs = Platform::Field<std::vector<KVPair>>;

struct PluginsInfoBase {
    explicit PluginsInfoBase(const char* name) : pluginName("pluginName", name) {}
    virtual ~PluginsInfoBase() = default;
    InfoText pluginName;
};

// ---- Ad networks

// In a placement's pair, the key is the unit's id and the value its eCPM floor or the name of its sub-channel.
struct AdsPluginInfoBase : PluginsInfoBase {
    using PluginsInfoBase::PluginsInfoBase;
    Platform::Field<int> adsWeight{"adsWeight"}, interstitialWeight{"interstitialWeight"};  // 0 leaves it unused
    KVPairs iOSInterstitialPlacementsWithEcpmFloor{"iOSInterstitialPlacementsWithEcpmFloor"};
    KVPairs AndroidInterstitialPlacementsWithEcpmFloor{"AndroidInterstitialPlacementsWithEcpmFloor"};
    KVPairs iOSRewardedPlacementsWithEcpmFloor{"iOSRewardedPlacementsWithEcpmFloor"};
    KVPairs AndroidRewardedPlacementsWithEcpmFloor{"AndroidRewardedPlacementsWithEcpmFloor"};
    KVPairs iOSOfferWallPlacements{"iOSOfferWallPlacements"};
    KVPairs AndroidOfferWallPlacements{"AndroidOfferWallPlacements"};
    KVPairs iOSBannerPlacementsWithEcpmFloor{"iOSBannerPlacementsWithEcpmFloor"};
    KVPairs AndroidBannerPlacementsWithEcpmFloor{"AndroidBannerPlacementsWithEcpmFloor"};
    KVPairs iOSMRECPlacementsWithEcpmFloor{"iOSMRECPlacementsWithEcpmFloor"};
    KVPairs AndroidMRECPlacementsWithEcpmFloor{"AndroidMRECPlacementsWithEcpmFloor"};
};

struct AdColonyConfigInfo : AdsPluginInfoBase {
    AdColonyConfigInfo() : AdsPluginInfoBase(Constants::AdColony) {}
    InfoText iOSAppID{"iOSAppID"}, iOSZoneID{"iOSZoneID"}, AndroidAppID{"AndroidAppID"}, AndroidZoneID{"AndroidZoneID"};
};
struct AdmobConfigInfo : AdsPluginInfoBase {
    AdmobConfigInfo() : AdsPluginInfoBase(Constants::Admob) {}
    InfoText iOSAppID{"iOSAppID"}, AndroidAppID{"AndroidAppID"};
};
struct ChartboostConfigInfo : AdsPluginInfoBase {
    ChartboostConfigInfo() : AdsPluginInfoBase(Constants::Chartboost) {}
    InfoText iOSAppID{"iOSAppID"}, iOSAppSecret{"iOSAppSecret"}, AndroidAppID{"AndroidAppID"},
        AndroidAppSecret{"AndroidAppSecret"};
    Platform::Field<bool> supportRewardVideo{"supportRewardVideo"}, supportInterstitial{"supportInterstitial"};
};
struct OrvaneAdsConfigInfo : AdsPluginInfoBase {
    OrvaneAdsConfigInfo() : AdsPluginInfoBase(Constants::OrvaneAds) {}
    InfoText iOSAppID{"iOSAppID"}, AndroidAppID{"AndroidAppID"};
};
struct IronSourceConfigInfo : AdsPluginInfoBase {
    IronSourceConfigInfo() : AdsPluginInfoBase(Constants::IronSource) {}
    InfoText iOSAppKey{"iOSAppKey"}, AndroidAppKey{"AndroidAppKey"};
    Platform::Field<bool> ExclusivehMaxiOS{"ExclusivehMaxiOS"}, ExclusivehMaxAndroid{"ExclusivehMaxAndroid"};
};
struct AudienceConfigInfo : AdsPluginInfoBase {
    AudienceConfigInfo() : AdsPluginInfoBase(Constants::Audience) {}
};
struct AppLovinConfigInfo : AdsPluginInfoBase {
    AppLovinConfigInfo() : AdsPluginInfoBase(Constants::AppLovin) {}
    InfoText SDKKey{"SDKKey"};
};
struct MAXConfigInfo : AdsPluginInfoBase {
    MAXConfigInfo() : AdsPluginInfoBase(Constants::MAX) {}
    InfoText SDKKey{"SDKKey"};
};
struct TapjoyConfigInfo : AdsPluginInfoBase {
    TapjoyConfigInfo() : AdsPluginInfoBase(Constants::Tapjoy) {}
    InfoText iOSSDKKey{"iOSSDKKey"}, AndroidSDKKey{"AndroidSDKKey"};
};

// ---- Other services

struct AdjustConfigInfo : PluginsInfoBase {
    AdjustConfigInfo() : PluginsInfoBase(Constants::Adjust) {}
    InfoText appToken{"appToken"};
    KVPairs events{"events"}, trackers{"trackers"};  // from a name to its token
    InfoText appTokenAmazon{"appTokenAmazon"};
    KVPairs eventsAmazon{"eventsAmazon"}, trackersAmazon{"trackersAmazon"};

    const std::string& GetAppToken() const { return appToken; }
    // Both return an empty text for an unknown name.
    std::string GetValue(std::string_view eventName) const { return FirstValue(events, eventName); }
    std::string GetTrackerToken(std::string_view name) const { return FirstValue(trackers, name); }

private:
    static std::string FirstValue(const KVPairs& pairs, std::string_view key) {
        for (const KVPair& pair : pairs)
            if (key == pair.key) return pair.value;
        return {};
    }
};
struct OneSignalConfigInfo : PluginsInfoBase {
    OneSignalConfigInfo() : PluginsInfoBase(Constants::OneSignal) {}
    InfoText appID{"appID"};
};
struct FacebookConfigInfo : PluginsInfoBase {
    FacebookConfigInfo() : PluginsInfoBase(Constants::FaceBook) {}
    InfoText AppID{"AppID"}, ClientToken{"ClientToken"};
};
struct FirebaseConfigInfo : PluginsInfoBase {
    FirebaseConfigInfo() : PluginsInfoBase(Constants::FireBase) {}
};
struct APTPluginInfo : PluginsInfoBase {
    APTPluginInfo() : PluginsInfoBase(Constants::APT) {}
    InfoText APIKey{"APIKey"};
};
struct APSConfigInfo : PluginsInfoBase {
    APSConfigInfo() : PluginsInfoBase(Constants::APS) {}
    InfoText iOSAppId{"iOSAppId"}, iOSInterstitialSlotId{"iOSInterstitialSlotId"},
        iOSRewardedSlotId{"iOSRewardedSlotId"}, iOSBannerSlotId{"iOSBannerSlotId"};
    InfoText GoogleAppId{"GoogleAppId"}, GoogleInterstitialSlotId{"GoogleInterstitialSlotId"},
        GoogleRewardedSlotId{"GoogleRewardedSlotId"}, GoogleBannerSlotId{"GoogleBannerSlotId"};
    InfoText AmazonAppId{"AmazonAppId"}, AmazonInterstitialSlotId{"AmazonInterstitialSlotId"},
        AmazonRewardedSlotId{"AmazonRewardedSlotId"}, AmazonBannerSlotId{"AmazonBannerSlotId"};

    const std::string& GetAppId() const { return GoogleAppId; }
    const std::string& GetInterstitialSlotId() const { return GoogleInterstitialSlotId; }
    const std::string& GetRewardedSlotId() const { return GoogleRewardedSlotId; }
    const std::string& GetBannerSlotId() const { return GoogleBannerSlotId; }
};

// ---- A list of plugins, as build tools describe them

struct PluginJsonConfig {
    InfoText id{"id"}, className{"className"};
    Platform::Field<std::vector<int>> services{"services"};
    InfoText appId{"appId"};
};
struct SDKJsonConfig {
    Platform::Field<std::vector<PluginJsonConfig>> managed{"managed"}, native{"native"};
};

}
