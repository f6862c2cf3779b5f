#include "plugins/analytics/AdjustPlugin.h"

#include <stdexcept>

#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "plugins/Shorthands.h"
#include "plugins/config/PluginsInfoManager.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/BIManager.h"

namespace Bridgekit {

namespace {

constexpr double attributionStartDelaySeconds = 10;

void LogPresent(std::initializer_list<std::pair<const char*, std::string_view>> fields) {
    for (const auto& [label, value] : fields)
        if (!value.empty()) Log::Debug("{0}: {1}", label, value);
}

void LogAnswer(const char* title, const Attribution::Answer& answer) {
    Log::Debug("{0}", title);
    LogPresent({{"Message", answer.message},
                {"Timestamp", answer.timestamp},
                {"Adid", answer.adid},
                {"EventToken", answer.eventToken},
                {"CallbackId", answer.callbackId},
                {"JsonResponse", answer.jsonResponse}});
}

void LogRefusal(const char* title, const Attribution::Answer& answer) {
    LogAnswer(title, answer);
    Log::Debug("WillRetry: {0}", answer.willRetry);
}

void LogDeferredDeepLink(const std::string& url) {
    Log::Debug("Deferred deeplink reported!");
    Log::Debug(url.empty() ? "Deeplink URL is null!" : "Deeplink URL: {0}", url);
}

void AddPurchaseRevenue(Attribution::Event& event, const JsonValue& purchase) {
    for (const char* member : {"price", "currency", "transactionId", "isTest"})
        if (!purchase.Has(member)) throw std::invalid_argument(Format("a purchase event lacks {0}", member));
    if (purchase["isTest"].As<bool>() || purchase["isTest"].As<std::string>() == "True") return;
    event.revenue = purchase["price"].As<double>();
    event.currency = purchase["currency"].As<std::string>();
    event.transactionId = purchase["transactionId"].As<std::string>();
}

std::optional<std::string> UnlessEmpty(const std::string& text) {
    return text.empty() ? std::nullopt : std::optional(text);
}

}

void AdjustPlugin::Initialize() {
    using Answer = const Attribution::Answer&;
    Use();
    configInfo = PluginsInfoManager::Instance().GetPluginConfig<AdjustConfigInfo>(Constants::Adjust);
    if (!configInfo) throw std::runtime_error("the attribution service has no configuration");
    m_PluginDefine = {configInfo->GetAppToken(), Constants::Adjust, "1.0"};
    Attribution::Get().Start({
        .appToken = configInfo->GetAppToken(),
        .isProduction = true,
        .logLevel = Attribution::LogLevel::Info,
        .sendInBackground = false,
        .bufferEvents = true,
        .openDeferredDeepLinks = true,
        .delayStartSeconds = attributionStartDelaySeconds,
        .onLog = [](const std::string& line) { Log::Info("{0}", line); },
        .onDeferredDeepLink = LogDeferredDeepLink,
        .onEventSuccess = [](Answer answer) { LogAnswer("Event tracked successfully!", answer); },
        .onEventFailure = [](Answer answer) { LogRefusal("Event tracking failed!", answer); },
        .onSessionSuccess = [](Answer answer) { LogAnswer("Session tracked successfully!", answer); },
        .onSessionFailure = [](Answer answer) { LogRefusal("Session tracking failed!", answer); },
        .onAttributionChanged = {this, &AdjustPlugin::OnAttributionChanged},
    });
    Log::Debug("AdjustPlugin.Initialize ----> the adjust appId is {0}", m_PluginDefine.m_PluginParam);
}

// ---- Events

std::string AdjustPlugin::GetTrackerToken(const std::string& name) const {
    if (std::string token = configInfo ? configInfo->GetValue(name) : ""; !token.empty()) return token;
    const auto* forwarding = Sdk::BIManager::Instance().GetThirdPartyTrackingConfig(name);
    return forwarding ? forwarding->adjustEventToken : "";
}

std::string AdjustPlugin::GetTrackerUrl(const std::string& name) const {
    return PluginSettings::Get().trackerUrl + GetTrackerToken(name);
}

void AdjustPlugin::TrackEvent(const std::string& eventName, int64_t, const std::string& info) {
    Attribution::Event event{.token = GetTrackerToken(eventName)};
    if (event.token.empty()) return Log::Warning("config not contain the event : {0}", eventName);
    JsonValue members;
    if (!ReadJson(info, members, {.source = eventName}) || !members.IsObject())
        throw std::invalid_argument(Format("the info of the event {0} is not a JSON object", eventName));
    for (const auto& [key, value] : members)
        event.partnerParameters[key] = value.IsObject() || value.IsList() ? WriteJson(value) : value.As<std::string>();
    if (eventName == "purchase") AddPurchaseRevenue(event, members);
    Attribution::Get().TrackEvent(event);
}

void AdjustPlugin::TrackEvent(const std::string& eventName, const Sdk::TrackingParameters& parameters) {
    JsonValue info(JsonValue::Kind::Object);
    for (const auto& [key, value] : parameters) info.Set(key, value);
    TrackEvent(eventName, 0, WriteJson(info));
}

void AdjustPlugin::TrackEventWithToken(const std::string& eventToken) {
    Attribution::Get().TrackEvent({.token = eventToken});
}

void AdjustPlugin::TrackAdRevenue(double revenue, const std::string& network, const std::string& adUnit,
                                  const std::string& placement) {
    if (revenue < 0) return;
    Attribution::Get().TrackAdRevenue({.source = "applovin_max_sdk",
                                       .revenue = revenue,
                                       .currency = "USD",
                                       .impressions = 1,
                                       .network = UnlessEmpty(network),
                                       .unit = UnlessEmpty(adUnit),
                                       .placement = UnlessEmpty(placement)});
}

// ---- What goes with every report

void AdjustPlugin::SetPartnerParameter(const std::string& key, const std::string& value) {
    value.empty() ? Attribution::Get().RemoveSessionPartnerParameter(key)
                  : Attribution::Get().AddSessionPartnerParameter(key, value);
}

void AdjustPlugin::SetSessionParameter(const std::string& key, const std::string& value) {
    Attribution::Get().AddSessionCallbackParameter(key, value);
}

void AdjustPlugin::SetPushToken(const std::string& token) {
    if (!token.empty()) Attribution::Get().SetPushToken(token);
}

// ---- What the service has found out

std::string AdjustPlugin::GetTrackeeID() const {
    return Attribution::Get().GetAdid();
}

std::string AdjustPlugin::GetIdfa() const {
    return Attribution::Get().GetAdvertisingId();
}

AdjustPlugin::Source AdjustPlugin::GetSource() const {
    if (!attributionData) return {};
    return {.tracker = attributionData->trackerName,
            .network = attributionData->network,
            .campaign = attributionData->campaign,
            .adGroup = attributionData->adgroup,
            .creative = attributionData->creative,
            .clickLabel = attributionData->clickLabel,
            .fbInstallReferrer = attributionData->fbInstallReferrer};
}

void AdjustPlugin::OnAttributionChanged(const AttributionRecord& record) {
    Log::Debug("Attribution changed!");
    attributionData = record;
    LogPresent({{"Tracker name", record.trackerName},
                {"Tracker token", record.trackerToken},
                {"Network", record.network},
                {"Campaign", record.campaign},
                {"Adgroup", record.adgroup},
                {"Creative", record.creative},
                {"Click label", record.clickLabel},
                {"ADID", record.adid}});
    if (record.trackerName == "Invite" && !record.clickLabel.empty()) inviteCode = record.clickLabel;
    Sdk::BIManager::Instance().SendCommonGameEvent(Protocol::COMMON_GAME_EVENT_TYPE_ADJUST_ID_UPDATED, {record.adid});
}

}
