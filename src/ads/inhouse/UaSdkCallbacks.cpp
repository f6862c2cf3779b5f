#include "ads/inhouse/UaSdkCallbacks.h"

#include "ads/inhouse/UaSdkUtility.h"
#include "platform/core/Number.h"

namespace Brightwell::Ad::UA {

using namespace Platform;

UaAdInfo::UaAdInfo(const UaProperties& properties)
    : AdUnitIdentifier(properties.Get("AdUnitIdentifier")),
      AdFormat(properties.Get("AdFormat")),
      NetworkName(properties.Get("NetworkName")),
      NetworkPlacement(properties.Get("NetworkPlacement")),
      Placement(properties.Get("Placement")),
      Revenue(ParseNumber<double>(properties.Get("Revenue")).value_or(0)),
      RevenuePrecision(properties.Get("RevenuePrecision")),
      CreativeIdentifier(properties.Get("CreativeIdentifier")),
      AppUrl(properties.Get("AppUrl")),
      ExtraData(properties.Get("ExtraData")),
      InstanceId(properties.Get("Id")) {}

std::string UaAdInfo::ToString() const {
    return Format("{0} ({1})", CreativeIdentifier, InstanceId);
}

namespace {

std::string ArgumentText(const std::string& text) {
    return text;
}
std::string ArgumentText(const auto& record) {
    return record.ToString();
}

}

template <class... Args>
void UaSdkCallbacks::InvokeEvent(const UaEvent<Args...>& event, Args... args) {
    if (Log::IsOn(Log::Level::Debug)) {
        std::string list;
        ((list += ", " + ArgumentText(args)), ...);
        Log::Debug("Invoking event: {0}. {1}: {2}", event.name, sizeof...(args) == 1 ? "Param" : "Params",
                   list.substr(2));
    }
    auto dispatch = [name = event.name, handlers = event.handlers, args...] {
        try {
            for (const auto& handler : handlers) handler(args...);
        } catch (const std::exception& error) {
            Log::Error("Caught exception in publisher event: {0}, exception: {1}", name, error.what());
        }
    };
    UaSdkUtility::EnqueueMainThreadTask({this, dispatch});
}

void UaSdkCallbacks::ForwardEvent(std::string_view eventName, const UaProperties& arguments) {
    if (eventName == "OnInitialCallbackEvent") return Log::Debug("Initial background callback.");
    if (eventName == OnSdkInitializedEvent.name) return InvokeEvent(OnSdkInitializedEvent, UASdkConfiguration());

    const UaAdInfo ad(arguments);
    const std::string& unitId = ad.AdUnitIdentifier;
    for (const AdEvent* event :
         {&Rewarded.OnAdLoadedEvent, &Rewarded.OnAdDisplayedEvent, &Rewarded.OnAdClickedEvent,
          &Rewarded.OnAdRevenuePaidEvent, &Rewarded.OnAdHiddenEvent, &Interstitial.OnAdLoadedEvent,
          &Interstitial.OnAdDisplayedEvent, &Interstitial.OnAdClickedEvent, &Interstitial.OnAdRevenuePaidEvent,
          &Interstitial.OnAdHiddenEvent, &Banner.OnAdLoadedEvent, &Banner.OnAdClickedEvent,
          &Banner.OnAdRevenuePaidEvent})
        if (eventName == event->name) return InvokeEvent(*event, unitId, ad);
    for (const LoadFailedEvent* event :
         {&Rewarded.OnAdLoadFailedEvent, &Interstitial.OnAdLoadFailedEvent, &Banner.OnAdLoadFailedEvent})
        if (eventName == event->name) return InvokeEvent(*event, unitId, UaErrorInfo());
    for (const DisplayFailedEvent* event : {&Rewarded.OnAdDisplayFailedEvent, &Interstitial.OnAdDisplayFailedEvent})
        if (eventName == event->name) return InvokeEvent(*event, unitId, UaErrorInfo(), ad);
    if (eventName == Rewarded.OnAdReceivedRewardEvent.name)
        return InvokeEvent(Rewarded.OnAdReceivedRewardEvent, unitId, UaReward(), ad);
    Log::Warning("Unknown UA Ads event fired: {0}", eventName);
}

}
