#pragma once
// The plain records that cross the plugin boundary, beside those of IServiceProvider.h, AdsUnitDefine.h and
// IUserLogin.h. Their numbers are those of Constants.h.
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "platform/data/Field.h"
#include "plugins/IServiceProvider.h"
#include "plugins/ads/AdsUnitDefine.h"

namespace Bridgekit {

struct SDKPluginError {
    std::string pluginId;
    SDKError error;
};

struct ProductInfo {
    std::string productId, description, title, localePrice;
    int productType = Constants::kProductTypeConsume;
    int price = 0;

    std::string ToString() const;

    // A product takes five fields of a native message. Decoding throws if its type or price is not a number.
    static constexpr size_t fieldCount = 5;
    std::array<std::string, fieldCount> Encode() const;
    static std::optional<ProductInfo> Decode(std::span<const std::string> fields, size_t startIndex);
    static std::vector<ProductInfo> DecodeMany(std::span<const std::string> fields, size_t startIndex);
};

struct PaymentInfo {
    Platform::Field<std::string> productId{"productId"}, payload{"payload"}, desc{"desc"}, paymentId{"paymentId"};
    Platform::Field<int> count{"count"}, productType{"productType"};
    Platform::Field<std::string> purchaseReceipt{"purchaseReceipt"}, purchaseSignature{"purchaseSignature"},
        purchaseInfo{"purchaseInfo"};
};

struct DataStatPurchase : PaymentInfo {
    Platform::Field<std::string> userId{"userId"};
    Platform::Field<int> revenue{"revenue"};

    DataStatPurchase& CopyPaymentInfo(const PaymentInfo& payment) {
        PaymentInfo::operator=(payment);
        return *this;
    }
};

struct DataStatLogin {
    Platform::Field<std::string> userId{"userId"};
};

// ---- Native plugin messages

struct MessageBase {
    int msg = 0;
    std::string pluginId, context;  // the context is the caller's, and comes back with the answer
    std::optional<SDKError> error;

    void Clear() { *this = {}; }
};
struct MSGPayment : MessageBase {
    PaymentInfo paymentInfo;
};
struct MSGPaymentArray : MessageBase {
    std::vector<PaymentInfo> paymentInfos;
};
struct MSGProductArray : MessageBase {
    std::vector<ProductInfo> productInfos;
};
struct MSGAdsLoaded : MessageBase {
    AdsUnitPtr adsUnit;
};
struct MSGAdsWatched : MessageBase {
    AdsUnitPtr adsUnit;
};
struct MSGAdsPlayFinished : MessageBase {
    AdsUnitPtr adsUnit;
};
struct MSGAdsAvailabilityChanged : MessageBase {
    AdsUnitPtr adsUnit;
    bool newAvailability = false;
};
struct MSGNetworkStatusChanged : MessageBase {
    int newStatus = Constants::kNetworkStatusUnknown;
};

// ---- Parameters and results

struct PreloadAdsParam {
    std::string m_Placement;
    AD_Type m_Type = AD_Type::Unknown;
};
struct PARAMErrorReport {
    std::string logFilePath, reason;
    std::vector<std::string> stackTrace;
    std::string gameVersion;
    int urgentLevel = 0;
    std::string userId, userContact;
    int64_t utcTimeInSeconds = 0;
    std::string description;
};
struct PARAMLogin {
    std::vector<int> permissions;
    std::string context;
};
struct PARAMProductArray {
    std::vector<ProductInfo> infos;
};
struct PARAMPay {
    std::string productId, desc, payload;
    int count = 0;
};
struct RETPluginArray {
    std::vector<PluginDefine> allPlugins;
};
struct RETAdsUnitArray {
    std::vector<AdsUnitPtr> units;
};

}
