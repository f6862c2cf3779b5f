#pragma once
#include "platform/core/Callback.h"
#include "plugins/IServiceProvider.h"
#include "plugins/ads/AdsUnitDefine.h"

namespace Bridgekit {

// Carries the results of the ad providers to the ads manager, on the main thread. A null error is a success. A closed
// rewarded video is reported as finished and then as watched; the unit says whether the reward was earned.
class AdsEventDispatcher {
public:
    Platform::CallbackList<const AdsUnitPtr&, const SDKError*> onAdsLoadFinish, onAdsPlayFinish;
    Platform::CallbackList<const AdsUnitPtr&, bool /*newState*/> onAdsAvailabilityChanged;
    Platform::CallbackList<const AdsUnitPtr&> onAdsImpression, onAdsWatched, onAdsClick;

    void ProcessAdsLoaded(const AdsUnitPtr& unit, const SDKError* error) const { onAdsLoadFinish.Raise(unit, error); }
    void ProcessAdsPlayFinished(const AdsUnitPtr& unit, const SDKError* error) const {
        onAdsPlayFinish.Raise(unit, error);
    }
    void ProcessAdsAvailabilityChanged(const AdsUnitPtr& unit, bool newState) const {
        onAdsAvailabilityChanged.Raise(unit, newState);
    }
    void ProcessAdsImpression(const AdsUnitPtr& unit) const { onAdsImpression.Raise(unit); }
    void ProcessAdsWatched(const AdsUnitPtr& unit) const { onAdsWatched.Raise(unit); }
    void ProcessAdsClick(const AdsUnitPtr& unit) const { onAdsClick.Raise(unit); }
};

}
