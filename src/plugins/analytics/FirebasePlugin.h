#pragma once
// The provider over the mobile app services. It logs events, turns the revenue of each ad into the reports by which
// campaigns are measured, and serves the SDK's remote values. Whatever comes before the services are ready is dropped.
#include <atomic>
#include <string>

#include "framework/Singleton.h"
#include "platform/data/JsonValue.h"
#include "plugins/analytics/IDataStatProvider.h"
#include "sdk/core/OutsideServices.h"

namespace Bridgekit {

struct FirebaseState : Framework::Singleton<FirebaseState> {
    std::atomic<bool> Initialized = false;
};

class FirebasePlugin : public IDataStatProvider, public Sdk::MobileServices {
public:
    void Initialize() override;
    void DisposePlugin(const std::string&) override { m_PluginDefine = {}; }
    std::string GetTrackeeID() const override { return "firebase"; }
    std::string GetTrackerUrl(const std::string&) const override { return {}; }

    void TrackEvent(const std::string& eventId, int64_t secondsInUTC, const std::string& info) override;
    void TrackEvent(const std::string& eventName, const Sdk::TrackingParameters& parameters) override;
    // Sends the texts and numbers of the object in its order, and skips every other member.
    void TrackEvent(const std::string& eventName, const Platform::JsonValue& parameters);
    void TrackAdRevenue(double revenue, const std::string& network, const std::string& adUnit,
                        const std::string& placement, const std::string& adFormat);

    void ReportProblem(const std::string& text) override;
    void FetchValues(int64_t maxAgeSeconds, Platform::Callback<bool> onEnd) override;
    std::string Value(const std::string& key) const override;

private:
    void trackTaichiAC30AdRevenue(double revenue);  // reports the revenue whenever it adds up to a cent
    void trackTaichiAC25AdRevenue(double revenue);  // reports each threshold that the day's revenue passes
    void trackTaichiAC40AdRevenue(double revenue, const std::string& network, const std::string& adUnit,
                                  const std::string& adFormat);  // reports every impression
};

}
