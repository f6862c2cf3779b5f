#include "plugins/ads/AdConfig.h"

#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/data/Json.h"
#include "plugins/config/PluginsInfoManager.h"
#include "sdk/core/Utils.h"

namespace Bridgekit {

using namespace Platform;

namespace {

constexpr const char* videoNetworks[] = {Constants::Admob,     Constants::Chartboost, Constants::IronSource,
                                         Constants::OrvaneAds, Constants::AdColony,   Constants::Audience,
                                         Constants::AppLovin};
constexpr const char* offerwallNetworks[] = {Constants::Tapjoy, Constants::IronSource};

// Replaces the table with the weights above 0, and returns whether there was one.
bool TakePositiveWeights(AdConfig::Weights& table, AdConfig::Weights weights) {
    weights.RemoveIf([](const std::string&, int weight) { return weight <= 0; });
    if (weights.IsEmpty()) return false;
    table = std::move(weights);
    return true;
}

}

void AdConfig::ReloadConfigs() {
    Load(rewarded, AdGlobalKey, videoNetworks, &AdsPluginInfoBase::adsWeight);
    Load(interstitial, InterstitialKey, videoNetworks, &AdsPluginInfoBase::interstitialWeight);
    Load(offerwall, OfferwallKey, offerwallNetworks, &AdsPluginInfoBase::adsWeight);
    SyncAdConfig();
}

void AdConfig::Load(Weights& table, const char* key, std::span<const char* const> networks,
                    Field<int> AdsPluginInfoBase::*weight) {
    Weights stored;
    if (std::string text = Sdk::Utils::ReadFromLocal(key); !text.empty() && ReadJson(text, stored, {.source = key})) {
        TakePositiveWeights(table, std::move(stored));
        return;
    }
    table.Clear();
    const PluginsInfoManager& plugins = PluginsInfoManager::Instance();
    for (const char* network : networks) {
        auto config = plugins.UsePlugin(network) ? plugins.GetPluginConfig<AdsPluginInfoBase>(network) : nullptr;
        if (!config || (*config).*weight <= 0) continue;
        table[network] = (*config).*weight;
        if (&table != &offerwall) ProcessEcpmInfo(config.get());
    }
}

void AdConfig::SyncAdConfig() const {
    Sdk::Utils::SaveToLocal(AdGlobalKey, WriteJson(rewarded));
    Sdk::Utils::SaveToLocal(InterstitialKey, WriteJson(interstitial));
    Sdk::Utils::SaveToLocal(OfferwallKey, WriteJson(offerwall));
}

void AdConfig::ProcessEcpmInfo(const AdsPluginInfoBase* config) {
    if (!config) return;
    for (const KVPair& placement : config->AndroidInterstitialPlacementsWithEcpmFloor) {
        if (auto floor = ParseNumber<float>(placement.value))
            floors[placement.key] = *floor;
        else
            Log::Error("placement {0} ecpm value format error. value is {1}. error is {2}", placement.key,
                       placement.value, "not a number");
    }
}

void AdConfig::Update(Weights& table, const Weights& weights) {
    if (TakePositiveWeights(table, weights)) SyncAdConfig();
}

}
