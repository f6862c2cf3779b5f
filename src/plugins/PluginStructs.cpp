#include "plugins/PluginStructs.h"

#include <stdexcept>

#include "platform/core/Format.h"
#include "platform/core/Number.h"
#include "plugins/SDK.h"
#include "plugins/login/IUserLogin.h"
#include "plugins/util/Util.h"

namespace Bridgekit {

using Platform::Format;

namespace {

int DecodeInteger(const std::string& field) {
    if (auto number = Platform::ParseNumber<int>(field)) return *number;
    throw std::invalid_argument(Format("'{0}' is not an integer", field));
}

}

const char* NameOf(AD_Type type) {
    constexpr const char* names[] = {"Unknown", "Interstitial", "RewardVideo", "CrossPromotion",
                                     "Banner",  "OfferWall",    "Mrec",        "Count"};
    return names[static_cast<int>(type)];
}

std::string PluginDefine::ToString() const {
    return Format("[PluginDefine pluginId({0}), pluginType({1}), pluginVersion({2}))]", m_PluginParam, m_PluginName,
                  m_PluginVersion);
}

std::string SDKError::ToString() const {
    return Format("[SDKPluginError err({0}), channelErrno({1}), errmsg({2})]", err, channelErrno, errmsg);
}

std::string ProductInfo::ToString() const {
    return Format("[ProductInfo id:{0} title:{1} price:{2} localePrice:{3} type:{4} description:{5}]", productId, title,
                  price, localePrice, productType, description);
}

std::array<std::string, ProductInfo::fieldCount> ProductInfo::Encode() const {
    return {productId, std::to_string(productType), std::to_string(price), description, title};
}

std::optional<ProductInfo> ProductInfo::Decode(std::span<const std::string> fields, size_t startIndex) {
    if (fields.size() < startIndex + fieldCount) return std::nullopt;
    fields = fields.subspan(startIndex);
    return ProductInfo{.productId = fields[0],
                       .description = fields[3],
                       .title = fields[4],
                       .productType = DecodeInteger(fields[1]),
                       .price = DecodeInteger(fields[2])};
}

std::vector<ProductInfo> ProductInfo::DecodeMany(std::span<const std::string> fields, size_t startIndex) {
    std::vector<ProductInfo> products;
    for (; auto product = Decode(fields, startIndex); startIndex += fieldCount) products.push_back(*product);
    return products;
}

std::optional<UserInfo> UserInfo::Decode(std::span<const std::string> fields, size_t startIndex) {
    if (fields.empty()) return std::nullopt;
    UserInfo user;
    size_t next = startIndex;
    for (std::string* text : {&user.userId, &user.userName, &user.userToken, &user.email})
        if (next < fields.size()) *text = fields[next++];
    if (next < fields.size()) user.status = DecodeInteger(fields[next++]);
    if (next >= fields.size()) return user;
    for (const std::string& part : Util::Split(fields[next], ',')) {
        try {
            user.userPermissions.push_back(DecodeInteger(part));
        } catch (const std::exception& error) {
            SDK::FormatError("UserInfo.Create ----> {0} is not a valid permission number:{1}", part, error.what());
        }
    }
    return user;
}

}
