#pragma once
// The provider over the attribution service. It sends the events that have a token, reports revenue, and keeps what the
// service says about this installation until the player's save copies it.
#include <memory>
#include <optional>
#include <string>

#include "platform/device/services/Attribution.h"
#include "plugins/analytics/IDataStatProvider.h"
#include "sdk/core/OutsideServices.h"

namespace Bridgekit {

struct AdjustConfigInfo;

class AdjustPlugin : public IDataStatProvider, public Sdk::AttributionService {
public:
    void Initialize() override;
    void DisposePlugin(const std::string&) override { m_PluginDefine = {}; }

    // Events. `info` is a JSON object; that of "purchase" has price, currency, transactionId and isTest.
    void TrackEvent(const std::string& eventName, int64_t secondsInUTC, const std::string& info) override;
    void TrackEvent(const std::string& eventName, const Sdk::TrackingParameters& parameters) override;
    void TrackEventWithToken(const std::string& eventToken);
    void TrackAdRevenue(double revenue, const std::string& network, const std::string& adUnit,
                        const std::string& placement);
    std::string GetTrackerToken(const std::string& name) const;  // empty if the name has none
    std::string GetTrackerUrl(const std::string& name) const override;

    // What goes with every report
    void SetPartnerParameter(const std::string& key, const std::string& value) override;
    void SetSessionParameter(const std::string& key, const std::string& value) override;
    void SetPushToken(const std::string& token) override;

    // What the service has found out
    std::string GetTrackeeID() const override;
    std::string GetIdfa() const override;
    std::string GetInviteCode() const override { return inviteCode; }
    const std::optional<Platform::AttributionRecord>& GetAdjustAttribution() const { return attributionData; }
    Source GetSource() const override;

private:
    void OnAttributionChanged(const Platform::AttributionRecord& record);

    std::string inviteCode;
    std::optional<Platform::AttributionRecord> attributionData;
    std::shared_ptr<const AdjustConfigInfo> configInfo;
};

}
