#include "plugins/ads/AdDispatcher.h"

#include <algorithm>

#include "plugins/Constants.h"

namespace Bridgekit {

AdsUnitPtr AdDispatcher::PickAdsUnitDefine(std::vector<AdsUnitPtr>& sources, const Choice& choice) {
    SortAdUnits(sources);
    if (sources.empty() || sources[0]->m_EcpmFloor < choice.ecpmFloor) return nullptr;

    AdsUnitPtr best = sources[0];
    if (best->m_PluginName == Constants::UA && !(choice.uaBidding && choice.uaSplitterEnabled)) {
        auto other = std::ranges::find_if(sources, [&](const AdsUnitPtr& unit) {
            return unit->m_PluginName != Constants::UA && unit->m_EcpmFloor >= choice.ecpmFloor;
        });
        if (other != sources.end()) {
            AdsUnitPtr chosen = *other;
            sources.erase(other);
            return chosen;
        }
        if (!choice.uaSplitterEnabled) return nullptr;
    }
    if (choice.removeOriginAdsUnit) sources.erase(sources.begin());
    return best;
}

void AdDispatcher::SortAdUnits(std::vector<AdsUnitPtr>& units) {
    std::ranges::stable_sort(units, std::greater(),
                             [](const AdsUnitPtr& unit) { return std::pair(unit->m_EcpmFloor, unit->m_Weight); });
}

}
