/*
 * Imitates an attribution service on timers. Start fills the config, and until then the other
 * calls do nothing or return empty text. A tracked session leads to an organic attribution, unless
 * the preferences hold a mark that one was already made.
 */
#include "platform/device/services/Attribution.h"

#include "platform/core/Clock.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/services/DeepLinks.h"
#include "platform/net/Http.h"

namespace Platform {

namespace {

constexpr double sessionRetrySeconds = 30;

}

void Attribution::Start(Config value) {
    // Connect comes first, so a service set to throw does so even with an empty token. The failure
    // goes to the caller's own onLog, since config stays unset.
    if (!Connect() || value.appToken.empty()) return value.onLog("The attribution service has not started");
    config = std::move(value);
    Note("start {0} {1}", config->appToken, config->isProduction ? "production" : "sandbox");
    // A delay of 5 seconds puts the first session at 5.2.
    Later([this] { TrackSession(); }, config->delayStartSeconds + answerSeconds);
}

void Attribution::TrackSession() {
    // Without a network this repeats: failures at 0.2, 30.2 and 60.2 seconds, each reported.
    if (Http::Reachability() == 0) {
        config->onSessionFailure({.message = "no network", .willRetry = true});
        return Later([this] { TrackSession(); }, sessionRetrySeconds);
    }
    config->onSessionSuccess({.message = "tracked", .timestamp = std::to_string(Clock::DeviceMs()), .adid = GetAdid()});
    if (Preferences::Has(PreferenceKey("attributed"))) return;
    AttributionRecord organic;
    organic.network = organic.trackerName = "Organic";
    PretendAttribution(organic);
}

void Attribution::PretendAttribution(AttributionRecord record) {
    if (!config) return;
    // The mark is written before the delayed answer, so a session tracked in between adds no
    // organic report.
    Preferences::SetInt(PreferenceKey("attributed"), 1);
    record.adid = GetAdid();
    Later([this, record] { config->onAttributionChanged(record); });
}

void Attribution::PretendDeferredDeepLink(const std::string& url) {
    if (!config) return;
    Later([this, url] {
        config->onDeferredDeepLink(url);
        if (config->openDeferredDeepLinks) DeepLinks::Get().PretendOpened(url);
    });
}

void Attribution::TrackEvent(const Event& event) {
    if (!config) return;
    std::string line = "event " + event.token;
    for (const auto& [key, value] : event.partnerParameters) line += Format(" {0}={1}", key, value);
    if (event.revenue) line += Format(" | revenue {0} {1} {2}", *event.revenue, event.currency, event.transactionId);
    Note("{0}", line);
    // The network is judged when the answer is due, not when the event is sent.
    Later([this, token = event.token] {
        if (Http::Reachability() == 0)
            return config->onEventFailure({.message = "no network", .eventToken = token, .willRetry = true});
        config->onEventSuccess({.message = "tracked", .adid = GetAdid(), .eventToken = token});
    });
}

void Attribution::TrackAdRevenue(const AdRevenue& ad) {
    if (!config) return;
    Note("ad-revenue {0} {1} {2} x{3} {4}/{5}/{6}", ad.source, ad.revenue, ad.currency, ad.impressions,
         ad.network.value_or("-"), ad.unit.value_or("-"), ad.placement.value_or("-"));
}

void Attribution::Set(const std::string& key, const std::string& value) {
    // The lookup creates a missing key as empty text, so removing an unknown parameter notes
    // nothing.
    if (!config || parameters[key] == value) return;
    parameters[key] = value;
    Note("{0}={1}", key, value);
}

std::string Attribution::GetAdid() const {
    return config ? InstallId(name) : "";
}

std::string Attribution::GetAdvertisingId() const {
    return config ? DeviceFacts::Get().advertisingId : "";
}

}
