#include "plugins/analytics/FirebasePlugin.h"

#include "platform/core/Clock.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "platform/device/services/AppServices.h"
#include "platform/scene/Node.h"
#include "plugins/SDK.h"
#include "plugins/analytics/AdjustPlugin.h"
#include "plugins/analytics/CrashlyticsInit.h"
#include "sdk/account/ChangeableConfig.h"

namespace Bridgekit {

using namespace Platform;

namespace {

constexpr const char *TAICHI_AC_25_AD_REVENUE_KEY = "taichi_ac_25_ad_revenue_per_day",
                     *TAICHI_AC_25_DATE_KEY = "taichi_ac_25_ad_revenue_date",
                     *TAICHI_AC_30_AD_REVENUE_KEY = "taichi_ac_30_ad_revenue",
                     *TAICHI_AC_30_AD_REVENUE_EVENT = "Total_Ads_Revenue_001";
constexpr const char* TAICHI_AC_25_AD_REVENUE_EVENTS[] = {"AdLTV_OneDay_Top10Percent", "AdLTV_OneDay_Top20Percent",
                                                          "AdLTV_OneDay_Top30Percent", "AdLTV_OneDay_Top40Percent",
                                                          "AdLTV_OneDay_Top50Percent"};
constexpr float TAICHI_AC_30_AD_REVENUE_THRESHOLD = 0.01f;

bool AreServicesReady() {
    return FirebaseState::Instance().Initialized;
}

void LogWhenReady(const std::string& event, const std::vector<AppServices::Parameter>& parameters) {
    if (AreServicesReady()) AppServices::Get().LogEvent(event, parameters);
}

void ReportRevenueMilestone(const char* event, const char* version, double dollars) {
    LogWhenReady(event, {{"currency", "USD"}, {"value", dollars}});
    Log::Debug("taichi {0} event fired: {1}", version, event);
    auto& attribution = SDK::GetInstance().adjustPlugin;
    if (!attribution) return;
    JsonValue info;
    info.Set("fb_content_type", "ad_revenue");
    info.Set("fb_content_id", Format("taichi_{0}", version));
    info.Set("_valueToSum", dollars);
    info.Set("fb_currency", "USD");
    attribution->TrackEvent(event, 0, WriteJson(info));
}

}

void FirebasePlugin::Initialize() {
    FirebaseState::Instance().Initialized = false;
    Node::Create("CrashlyticsInitializer", &Node::Root())->Attach<CrashlyticsInit>();
}

// ---- Events

void FirebasePlugin::TrackEvent(const std::string& eventId, int64_t, const std::string& info) {
    LogWhenReady(eventId, {{"param", info}});
}

void FirebasePlugin::TrackEvent(const std::string& eventName, const Sdk::TrackingParameters& parameters) {
    std::vector<AppServices::Parameter> texts;
    for (const auto& [name, value] : parameters) texts.push_back({name, value});
    LogWhenReady(eventName, texts);
}

void FirebasePlugin::TrackEvent(const std::string& eventName, const JsonValue& parameters) {
    std::vector<AppServices::Parameter> typed;
    for (const auto& [name, value] : parameters) {
        if (value.GetKind() == JsonValue::Kind::Text) typed.push_back({name, value.As<std::string>()});
        if (value.GetKind() != JsonValue::Kind::Number) continue;
        if (auto integer = ParseNumber<int64_t>(value.As<std::string>()))
            typed.push_back({name, *integer});
        else
            typed.push_back({name, value.As<double>()});
    }
    LogWhenReady(eventName, typed);
}

// ---- Ad revenue

void FirebasePlugin::TrackAdRevenue(double revenue, const std::string& network, const std::string& adUnit,
                                    const std::string& /*placement*/, const std::string& adFormat) {
    trackTaichiAC30AdRevenue(revenue);
    trackTaichiAC25AdRevenue(revenue);
    trackTaichiAC40AdRevenue(revenue, network, adUnit, adFormat);
}

void FirebasePlugin::trackTaichiAC30AdRevenue(double revenue) {
    if (revenue < 0) return;
    double sum = Preferences::GetFloat(TAICHI_AC_30_AD_REVENUE_KEY) + revenue;
    Log::Debug("taichi 3.0 current value: {0}", sum);
    if (sum >= TAICHI_AC_30_AD_REVENUE_THRESHOLD && AreServicesReady())
        ReportRevenueMilestone(TAICHI_AC_30_AD_REVENUE_EVENT, "3.0", std::exchange(sum, 0));
    Preferences::SetFloat(TAICHI_AC_30_AD_REVENUE_KEY, static_cast<float>(sum));
}

void FirebasePlugin::trackTaichiAC25AdRevenue(double revenue) {
    if (revenue < 0) return;
    const std::string today = FormatDate("yyyyMMdd", Clock::ToLocal(Clock::DeviceMs()));
    const bool isSameDay = Preferences::GetText(TAICHI_AC_25_DATE_KEY, "00000000") == today;
    Preferences::SetText(TAICHI_AC_25_DATE_KEY, today);
    const double before = isSameDay ? Preferences::GetFloat(TAICHI_AC_25_AD_REVENUE_KEY) : 0, after = before + revenue;

    const std::vector<float>& thresholds = Sdk::ChangeableConfig::Instance().GetTaichiAC25Config().thresholds;
    const size_t count =
        AreServicesReady() ? std::min(thresholds.size(), std::size(TAICHI_AC_25_AD_REVENUE_EVENTS)) : 0;
    for (size_t i = 0; i < count; ++i)
        if (before < thresholds[i] && after >= thresholds[i])
            ReportRevenueMilestone(TAICHI_AC_25_AD_REVENUE_EVENTS[i], "2.5", thresholds[i]);

    Log::Debug("taichi 2.5 current value: {0}", after);
    Preferences::SetFloat(TAICHI_AC_25_AD_REVENUE_KEY, static_cast<float>(after));
}

void FirebasePlugin::trackTaichiAC40AdRevenue(double revenue, const std::string& network, const std::string& adUnit,
                                              const std::string& adFormat) {
    LogWhenReady("ad_impression", {{"ad_platform", "AppLovin"},
                                   {"ad_source", network},
                                   {"ad_unit_name", adUnit},
                                   {"ad_format", adFormat},
                                   {"value", revenue},
                                   {"currency", "USD"}});
}

// ---- Crash reports and remote values. The SDK reaches these only once the services are ready.

void FirebasePlugin::ReportProblem(const std::string& text) {
    AppServices::Get().ReportProblem(text);
}

void FirebasePlugin::FetchValues(int64_t maxAgeSeconds, Callback<bool> onEnd) {
    AppServices::Get().Fetch(maxAgeSeconds, std::move(onEnd));
}

std::string FirebasePlugin::Value(const std::string& key) const {
    return AppServices::Get().Value(key);
}

}
