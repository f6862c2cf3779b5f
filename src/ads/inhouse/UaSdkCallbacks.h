#pragma once
// The event hub of the in-house client. The client reports an event by name, with text properties; the hub calls that
// event's listeners with typed arguments, later and in the order of the reports.
//
//   UaSdkCallbacks::Instance().Rewarded.OnAdHiddenEvent.Add({this, &UaPlugin::OnRewardedAdHiddenEvent});
#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "ads/inhouse/UaAdvertisement.h"
#include "framework/Singleton.h"
#include "platform/core/Callback.h"
#include "platform/core/Log.h"

namespace Brightwell::Ad::UA {

template <class... Args>
class UaEvent {
public:
    using Handler = Platform::Callback<const Args&...>;

    // The label names the event in the subscription log, where that differs from its reported name.
    explicit UaEvent(const char* reportedName, const char* label = nullptr)
        : name(reportedName), label(label ? label : reportedName) {}

    void Add(Handler handler) {
        Platform::Log::Debug("[UASdk] Listener has been added to callback: {0}", label);
        handlers.push_back(std::move(handler));
    }
    void Remove(const Handler& handler) {
        Platform::Log::Debug("[UASdk] Listener has been removed from callback: {0}", label);
        auto last = std::find(handlers.rbegin(), handlers.rend(), handler);
        if (last != handlers.rend()) handlers.erase(std::next(last).base());
    }

private:
    friend class UaSdkCallbacks;
    const char *name, *label;
    std::vector<Handler> handlers;
};

class UaSdkCallbacks : public Framework::Singleton<UaSdkCallbacks> {
public:
    // The first argument of an ad's event is the ad unit id.
    using AdEvent = UaEvent<std::string, UaAdInfo>;
    using LoadFailedEvent = UaEvent<std::string, UaErrorInfo>;
    using DisplayFailedEvent = UaEvent<std::string, UaErrorInfo, UaAdInfo>;

    UaEvent<UASdkConfiguration> OnSdkInitializedEvent{"OnSdkInitializedEvent"};
    struct {
        AdEvent OnAdLoadedEvent{"OnRewardedAdLoadedEvent"};
        LoadFailedEvent OnAdLoadFailedEvent{"OnRewardedAdLoadFailedEvent"};
        AdEvent OnAdDisplayedEvent{"OnRewardedAdDisplayedEvent"};
        DisplayFailedEvent OnAdDisplayFailedEvent{"OnRewardedAdFailedToDisplayEvent", "OnRewardedAdDisplayFailedEvent"};
        AdEvent OnAdClickedEvent{"OnRewardedAdClickedEvent"};
        AdEvent OnAdRevenuePaidEvent{"OnRewardedAdRevenuePaidEvent"};
        UaEvent<std::string, UaReward, UaAdInfo> OnAdReceivedRewardEvent{"OnRewardedAdReceivedRewardEvent"};
        AdEvent OnAdHiddenEvent{"OnRewardedAdHiddenEvent"};
    } Rewarded;
    struct {
        AdEvent OnAdLoadedEvent{"OnInterstitialLoadedEvent", "OnInterstitialAdLoadedEvent"};
        LoadFailedEvent OnAdLoadFailedEvent{"OnInterstitialLoadFailedEvent", "OnInterstitialAdLoadFailedEvent"};
        AdEvent OnAdDisplayedEvent{"OnInterstitialDisplayedEvent", "OnInterstitialAdDisplayedEvent"};
        DisplayFailedEvent OnAdDisplayFailedEvent{"OnInterstitialAdFailedToDisplayEvent",
                                                  "OnInterstitialAdDisplayFailedEvent"};
        AdEvent OnAdClickedEvent{"OnInterstitialClickedEvent", "OnInterstitialAdClickedEvent"};
        AdEvent OnAdRevenuePaidEvent{"OnInterstitialAdRevenuePaidEvent"};
        AdEvent OnAdHiddenEvent{"OnInterstitialHiddenEvent", "OnInterstitialAdHiddenEvent"};
    } Interstitial;
    struct {
        AdEvent OnAdLoadedEvent{"OnBannerAdLoadedEvent"};
        LoadFailedEvent OnAdLoadFailedEvent{"OnBannerAdLoadFailedEvent"};
        AdEvent OnAdClickedEvent{"OnBannerAdClickedEvent"};
        AdEvent OnAdRevenuePaidEvent{"OnBannerAdRevenuePaidEvent"};
    } Banner;

    // The event reaches those who listen at this moment. A listener that throws keeps the later ones from hearing it.
    void ForwardEvent(std::string_view eventName, const UaProperties& arguments = {});

private:
    template <class... Args>
    void InvokeEvent(const UaEvent<Args...>& event, Args... args);
};

}
