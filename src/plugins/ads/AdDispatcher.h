#pragma once
#include <vector>

#include "plugins/ads/AdsUnitDefine.h"

namespace Bridgekit {

// The rule by which one of the ready units is chosen.
class AdDispatcher {
public:
    struct Choice {
        double ecpmFloor = 0;            // no unit below this revenue is chosen
        bool uaBidding = false;          // the in-house network competes on revenue in this play
        bool uaSplitterEnabled = false;  // the in-house network may play at all
        bool removeOriginAdsUnit = true;
    };

    // Sorts the list and returns the best unit that may play, or null. An in-house unit that does not compete gives way
    // to the best other unit, which then always leaves the list, and plays only if there is none.
    static AdsUnitPtr PickAdsUnitDefine(std::vector<AdsUnitPtr>& sources, const Choice& choice);
    static void SortAdUnits(std::vector<AdsUnitPtr>& units);  // by revenue, then by weight, highest first
};

}
