#include "plugins/mediation/MaxInfoReportCallback.h"

#include <stdexcept>

#include "platform/data/Json.h"
#include "platform/scene/Node.h"
#include "plugins/SDK.h"
#include "plugins/analytics/AdjustPlugin.h"
#include "plugins/config/PluginsInfoManager.h"
#include "plugins/mediation/MaxPlugin.h"
#include "sdk/core/DelayActionManager.h"

namespace Bridgekit {

using namespace Platform;

void MaxInfoReportCallback::Setup(MaxPlugin& plugin) {
    auto connect = [&plugin] {
        Node* node = Node::Root().Find(CallbackObjectName);
        if (!node) node = Node::Create(CallbackObjectName, &Node::Root());
        node->Require<MaxInfoReportCallback>()->plugin = &plugin;

        auto config = PluginsInfoManager::Instance().GetPluginConfig<MAXConfigInfo>(Constants::MAX);
        auto first = [](const KVPairs& pairs) -> std::string { return pairs.empty() ? "" : pairs[0].key.c_str(); };
        try {
            AdInfoBridge::Get().Initialize(CallbackObjectName, first(config->AndroidRewardedPlacementsWithEcpmFloor),
                                           first(config->AndroidInterstitialPlacementsWithEcpmFloor),
                                           first(config->AndroidBannerPlacementsWithEcpmFloor));
        } catch (const std::exception& error) {
            Log::Error("[MaxInfoReport] Initialize failed: {0}", error.what());
        }
    };
    Sdk::DelayActionManager::DebounceInMainThread("MaxInfoReportSetup", 1, Callback<>(&plugin, connect));
}

void MaxInfoReportCallback::OnNativeMessage(std::string_view method, const std::string& message) {
    if (method == "OnLoaded") OnLoaded(message);
    if (method == "OnImpression") OnImpression(message);
    if (method == "OnClicked") OnClicked(message);
}

void MaxInfoReportCallback::Receive(const char* kind, const std::string& message) {
    Log::Debug("[MaxInfoReport] Received {0} event: {1}", kind, message);
    auto stamp = [this, message] {
        JsonValue report;
        if (!ReadJson(message, report, {.source = CallbackObjectName}) || !report.IsObject())
            throw std::runtime_error("the message is not a JSON object");
        if (const JsonValue& unitId = report["ad_unit_id"]; unitId.GetKind() == JsonValue::Kind::Text)
            report.Set("instance_id", plugin->GetAdInstanceId(unitId.As<std::string>()));
        return report;
    };
    Enqueue(kind, {this, stamp});
}

void MaxInfoReportCallback::OnMediationReport(const AdReport& report) {
    const char* kind = report.event == AdEvent::Loaded      ? "loaded"
                       : report.event == AdEvent::Displayed ? "impression"
                       : report.event == AdEvent::Clicked   ? "clicked"
                                                            : nullptr;
    const char* adType = report.format == AdFormat::Interstitial ? "Interstitial"
                         : report.format == AdFormat::Rewarded   ? "Rewarded"
                                                                 : nullptr;
    if (!kind || !adType || !report.info) return;
    Log::Debug("[MaxInfoReport] Received {0} event: {1}", kind, report.adUnitId);
    Enqueue(kind, {this, [this, adType, ad = *report.info] { return Convert(adType, ad); }});
}

JsonValue MaxInfoReportCallback::Convert(const char* adType, const AdInfo& ad) const {
    JsonValue report;
    report.Set("name", Constants::MAX);
    report.Set("ad_unit_type", adType);
    report.Set("ad_unit_id", ad.adUnitId);
    report.Set("ecpm", ad.revenue);
    report.Set("ecpm_precision", "exact");
    report.Set("creative_id", ad.creativeId);
    report.Set("network_name", ad.networkName);
    report.Set("network_placement", ad.networkPlacement);
    for (const char* unknown : {"dsp_id", "dsp_name", "click_url"}) report.Set(unknown, "");
    report.Set("extra_data", JsonValue(JsonValue::Kind::Object));
    report.Set("instance_id", plugin->GetAdInstanceId(ad.adUnitId));
    return report;
}

void MaxInfoReportCallback::Enqueue(const char* kind, Describe describe) {
    auto send = [kind, describe] {
        try {
            const std::string text = WriteJson(describe());
            if (auto& attribution = SDK::GetInstance().adjustPlugin)
                attribution->TrackEvent(Format("ua_{0}", kind), 0, text);
            Log::Debug("[MaxInfoReport] Report {0} event `{1}` ok.", kind, text);
        } catch (const std::exception& error) {
            Log::Error("[MaxInfoReport] Report {0} event failed: {1}", kind, error.what());
        }
    };
    actions.push_back({this, send});
}

void MaxInfoReportCallback::OnFrame() {
    for (; !actions.empty(); actions.pop_front()) Guarded("[MaxInfoReport] MainThreadTask", actions.front());
}

}
