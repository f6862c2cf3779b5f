#include "plugins/ads/AdsEventReporter.h"

#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "plugins/SDK.h"
#include "plugins/Shorthands.h"
#include "plugins/analytics/AdjustPlugin.h"

namespace Bridgekit {

namespace {

void AddPlayerFacts(JsonValue& report) {
    const Sdk::StorageCommon& common = Sdk::SavedCommon();
    report.Set("player_id", uint64_t(common.playerId));
    report.Set("platform", int(common.platform));
    report.Set("country", std::string(common.country));
}

void SendAdReport(const char* eventName, const char* title, const auto& build) {
    try {
        const std::string text = WriteJson(build());
        if (auto& attribution = SDK::GetInstance().adjustPlugin) attribution->TrackEvent(eventName, 0, text);
        Log::Debug("AdsManager : Report {0}: {1}", title, text);
    } catch (const std::exception& error) {
        Log::Error("AdsManager : Report {0} failed: {1}", title, error.what());
    }
}

}

void AdsEventReporter::ReportBidding(const Bidding& bidding) {
    SendAdReport("ua_event1", "bidding", [&] {
        JsonValue report;
        report.Set("name", bidding.adProviderName);
        report.Set("ad_unit_id", bidding.adUnitId);
        report.Set("ad_unit_type", bidding.adUnitType);
        report.Set("m_revenue", bidding.maxRevenue);
        report.Set("lp_revenue", bidding.levelPlayRevenue);
        report.Set("ua_revenue", bidding.uaRevenue);
        report.Set("ua_bidding", bidding.uaBidding);
        report.Set("creative_id", bidding.adCreativeId);
        report.Set("country_ecpm_floor", bidding.countryEcpmFloor);
        report.Set("no_op_ecpm_floor", bidding.noOpEcpmFloor);
        AddPlayerFacts(report);
        report.Set("splitter_rate", bidding.splitterRate);
        report.Set("instance_id", bidding.winInstanceId);
        if (bidding.allInstanceId) {
            JsonValue ids(JsonValue::Kind::List);
            for (const std::string& id : *bidding.allInstanceId) ids.Add(id);
            report.Set("all_instance_id", std::move(ids));
        }
        JsonValue extra(JsonValue::Kind::Object);
        if (bidding.extraData.empty() || ReadJson(bidding.extraData, extra, {.source = "an ad's extra data"}))
            report.Set("extra_data", std::move(extra));
        return report;
    });
}

void AdsEventReporter::ReportAdsQueryDisposing(const Disposing& query) {
    SendAdReport("ua_event2", "ads query disposing", [&] {
        JsonValue report;
        report.Set("name", query.adProviderName);
        report.Set("ad_unit_id", query.adUnitId);
        report.Set("ad_unit_type", query.adUnitType);
        report.Set("revenue", query.revenue);
        report.Set("revenue_precision", query.revenuePrecision);
        report.Set("creative_id", query.adCreativeId);
        report.Set("network_name", query.networkName);
        report.Set("user_ecpm_floor", query.userEcpmFloor);
        report.Set("country_ecpm_floor", query.countryEcpmFloor);
        AddPlayerFacts(report);
        report.Set("dispose_rate", query.disposeRate);
        report.Set("disposed", query.disposed);
        report.Set("instance_id", query.instanceId);
        JsonValue extra(JsonValue::Kind::Object);
        if (!query.modelId.empty()) extra.Set("model_id", query.modelId);
        report.Set("extra_data", std::move(extra));
        return report;
    });
}

}
