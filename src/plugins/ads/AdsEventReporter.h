#pragma once
#include <optional>
#include <string>
#include <vector>

namespace Bridgekit {

// Tells the attribution service of every choice of an ad, and of every answer to a discard query. A failure is logged
// and never reaches the caller.
class AdsEventReporter {
public:
    struct Bidding {
        std::string adProviderName = "None", adUnitId, adUnitType;
        double maxRevenue = 0, levelPlayRevenue = 0, uaRevenue = 0;
        std::string adCreativeId;
        double countryEcpmFloor = 0, noOpEcpmFloor = 0;
        bool uaBidding = false;
        double splitterRate = 0;
        std::string extraData;  // JSON
        std::string winInstanceId;
        std::optional<std::vector<std::string>> allInstanceId;
    };
    static void ReportBidding(const Bidding& bidding);

    struct Disposing {
        std::string adProviderName, adUnitId, adUnitType;
        double revenue = 0;
        std::string revenuePrecision, adCreativeId, networkName;
        double userEcpmFloor = 0, disposeRate = 0;
        bool disposed = false;
        double countryEcpmFloor = 0;
        std::string modelId;  // of the answer's extra data
        std::string instanceId;
    };
    static void ReportAdsQueryDisposing(const Disposing& query);
};

}
