#pragma once
// The attribution service, which knows what brought the player here and is told what the player is worth. It reports
// the attribution once for an installation, after its first session has reached the network, and again when it changes.
#include <map>
#include <optional>
#include <string>

#include "platform/data/Field.h"
#include "platform/data/OrderedMap.h"
#include "platform/device/services/DeviceService.h"

namespace Platform {

struct AttributionRecord {
    Field<std::string> adid{"adid"}, network{"network"}, adgroup{"adgroup"}, campaign{"campaign"}, creative{"creative"},
        clickLabel{"clickLabel"}, trackerName{"trackerName"}, trackerToken{"trackerToken"},
        fbInstallReferrer{"fbInstallReferrer"};
};

class Attribution : public DeviceService<Attribution> {
public:
    static constexpr const char* name = "attribution";

    struct Answer {
        std::string message, timestamp, adid, eventToken, callbackId, jsonResponse;
        bool willRetry = false;
    };
    enum class LogLevel { Verbose, Info, Silent };
    struct Config {
        std::string appToken;
        bool isProduction = false;
        LogLevel logLevel = LogLevel::Silent;
        bool sendInBackground = true, bufferEvents = false, openDeferredDeepLinks = false;
        double delayStartSeconds = 0;
        Callback<const std::string&> onLog, onDeferredDeepLink;
        Callback<const Answer&> onEventSuccess, onEventFailure, onSessionSuccess, onSessionFailure;
        Callback<const AttributionRecord&> onAttributionChanged;
    };
    struct Event {
        std::string token;
        OrderedMap<std::string, std::string> partnerParameters;
        std::optional<double> revenue;
        std::string currency, transactionId;
    };
    struct AdRevenue {
        std::string source;
        double revenue = 0;
        std::string currency;
        int impressions = 0;
        std::optional<std::string> network, unit, placement;
    };

    // Without a successful start the service ignores everything and has no ids.
    void Start(Config config);
    void TrackEvent(const Event& event);
    void TrackAdRevenue(const AdRevenue& revenue);
    void AddSessionPartnerParameter(const std::string& key, const std::string& value) { Set("partner " + key, value); }
    void RemoveSessionPartnerParameter(const std::string& key) { Set("partner " + key, ""); }
    void AddSessionCallbackParameter(const std::string& key, const std::string& value) { Set("session " + key, value); }
    void SetPushToken(const std::string& token) { Set("push-token", token); }
    std::string GetAdid() const;
    std::string GetAdvertisingId() const;

    // Switches for scripts and tests
    void PretendAttribution(AttributionRecord record);
    void PretendDeferredDeepLink(const std::string& url);

private:
    void TrackSession();
    void Set(const std::string& key, const std::string& value);

    std::optional<Config> config;
    std::map<std::string, std::string> parameters;
};

}
