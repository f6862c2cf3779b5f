#include "ads/inhouse/UaInfoReportCallback.h"

#include <utility>

#include "ads/inhouse/UaSdkCallbacks.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "plugins/SDK.h"
#include "plugins/analytics/AdjustPlugin.h"
#include "plugins/util/Util.h"
#include "sdk/core/DelayActionManager.h"

namespace Brightwell::Ad::UA {

using namespace Platform;

void UaInfoReportCallback::Setup() {
    using Self = UaInfoReportCallback;
    UaSdkCallbacks& hub = UaSdkCallbacks::Instance();
    const std::pair<UaSdkCallbacks::AdEvent*, void (Self::*)(UnitId, const UaAdInfo&)> handlers[] = {
        {&hub.Interstitial.OnAdLoadedEvent, &Self::OnInterstitialLoadedEvent},
        {&hub.Interstitial.OnAdDisplayedEvent, &Self::OnInterstitialDisplayedEvent},
        {&hub.Interstitial.OnAdClickedEvent, &Self::OnInterstitialClickedEvent},
        {&hub.Rewarded.OnAdLoadedEvent, &Self::OnRewardedAdLoadedEvent},
        {&hub.Rewarded.OnAdDisplayedEvent, &Self::OnRewardedAdDisplayedEvent},
        {&hub.Rewarded.OnAdClickedEvent, &Self::OnRewardedAdClickedEvent}};
    for (auto [event, handler] : handlers) event->Remove({&Instance(), handler});
    for (auto [event, handler] : handlers) event->Add({&Instance(), handler});
}

// The key is used once, so no report replaces another.
void UaInfoReportCallback::Report(const char* kind, const char* adType, const UaAdInfo& ad) {
    Log::Debug("[UaInfoReport] Received {0} event: {1}", kind, ad.ToString());
    auto send = [kind, adType, ad] {
        try {
            const std::string json = Convert(adType, ad);
            if (auto& attribution = Bridgekit::SDK::GetInstance().adjustPlugin)
                attribution->TrackEvent(Format("ua_{0}", kind), 0, json);
            Log::Debug("[UaInfoReport] Report {0} event `{1}` ok.", kind, json);
        } catch (const std::exception& error) {
            Log::Error("[UaInfoReport] Report {0} event failed: {1}", kind, error.what());
        }
    };
    constexpr int atNextCheckMs = 1;
    Sdk::DelayActionManager::DebounceInMainThread(Bridgekit::Util::NewGuid(), atNextCheckMs, Callback<>(this, send));
}

std::string UaInfoReportCallback::Convert(const char* adType, const UaAdInfo& adInfo) {
    JsonValue report;
    report.Set("name", "UA");
    report.Set("ad_unit_type", adType);
    report.Set("ad_unit_id", adInfo.AdUnitIdentifier);
    report.Set("ecpm", adInfo.Revenue);
    report.Set("ecpm_precision", "exact");
    report.Set("creative_id", adInfo.CreativeIdentifier);
    report.Set("network_name", adInfo.NetworkName);
    report.Set("network_placement", adInfo.NetworkPlacement);
    report.Set("dsp_id", "");
    report.Set("dsp_name", "");
    report.Set("click_url", adInfo.AppUrl);
    report.Set("instance_id", adInfo.InstanceId);
    JsonValue extra(JsonValue::Kind::Object);
    if (adInfo.ExtraData.empty() || ReadJson(adInfo.ExtraData, extra, {.source = "an ad's extra data"}))
        report.Set("extra_data", std::move(extra));
    return WriteJson(report);
}

}
