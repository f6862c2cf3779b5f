#pragma once
// The weights of the ad networks for each kind of ad, and the eCPM floors of their placements. The weights are kept
// among the ciphered preferences; the plugin configuration only gives the first ones.
#include <span>
#include <string>

#include "framework/Singleton.h"
#include "platform/data/Field.h"
#include "platform/data/OrderedMap.h"

namespace Bridgekit {

struct AdsPluginInfoBase;

class AdConfig : public Framework::Singleton<AdConfig> {
public:
    using Weights = Platform::OrderedMap<std::string, int>;
    static constexpr const char *AdGlobalKey = "ad/global", *InterstitialKey = "ad/globalinterstitial",
                                *OfferwallKey = "ad/globalofferwall";

    AdConfig() { ReloadConfigs(); }
    void ReloadConfigs();
    void SyncAdConfig() const;  // stores the three tables
    void ProcessEcpmInfo(const AdsPluginInfoBase* config);

    const Weights& GetAdWeight() const { return rewarded; }
    const Weights& GetInterstitialWeight() const { return interstitial; }
    const Weights& GetOfferwallWeight() const { return offerwall; }
    // These return 0 for an empty or unknown name.
    int GetAdWeightByPluginName(std::string_view name) const { return name.empty() ? 0 : rewarded.Get(name); }
    int GetInterstitialWeightByPluginName(std::string_view name) const {
        return name.empty() ? 0 : interstitial.Get(name);
    }
    float GetEcpmFloorByAdPlacementID(std::string_view id) const { return id.empty() ? 0 : floors.Get(id); }

    // These keep only weights above 0, and change nothing if there is none.
    void UpdateAdConfig(const Weights& weights) { Update(rewarded, weights); }
    void UpdateInterstitialConfig(const Weights& weights) { Update(interstitial, weights); }
    void UpdateOfferwallConfig(const Weights& weights) { Update(offerwall, weights); }

private:
    void Load(Weights& table, const char* key, std::span<const char* const> networks,
              Platform::Field<int> AdsPluginInfoBase::*weight);
    void Update(Weights& table, const Weights& weights);

    Weights rewarded, interstitial, offerwall;
    Platform::OrderedMap<std::string, float> floors;
};

}
