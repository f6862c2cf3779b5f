#include <gtest/gtest.h>

#include "ExpectError.h"
#include "FakeAds.h"
#include "platform/data/Json.h"
#include "plugins/ProviderGroups.h"
#include "plugins/config/PluginsInfoManager.h"
#include "plugins/login/FacebookSDKPlugin.h"
#include "plugins/util/Extensions.h"
#include "plugins/util/Util.h"

using namespace Bridgekit;
using Texts = std::vector<std::string>;

TEST(PluginStructsTest, ProductsAreDecodedInStepsOfFive) {
    const Texts fields = {"a", "1", "499", "Shiny", "Gems", "b", "2", "99", "", "", "rest"};
    const auto products = ProductInfo::DecodeMany(fields, 0);
    ASSERT_EQ(products.size(), 2u);
    EXPECT_EQ(products[0].ToString(), "[ProductInfo id:a title:Gems price:499 localePrice: type:1 description:Shiny]");
    EXPECT_TRUE(std::ranges::equal(products[1].Encode(), std::span(fields).subspan(5, 5)));
    EXPECT_THROW(ProductInfo::Decode(fields, 2), std::invalid_argument);
}

TEST(PluginStructsTest, AUserKeepsThePermissionsThatAreNumbers) {
    ExpectError("x is not a valid permission number");
    auto user = UserInfo::Decode(Texts{"skip", "id", "name", "token", "mail", "2", "1,x,3"}, 1);
    EXPECT_EQ(user->email, "mail");
    EXPECT_EQ(user->status, 2);
    EXPECT_EQ(user->userPermissions, (std::vector{1, 3}));
    EXPECT_EQ(UserInfo::Decode(Texts{"id", "name"}, 0)->userName, "name");
    EXPECT_FALSE(UserInfo::Decode(Texts{}, 0));
}

TEST(PluginStructsTest, APurchaseIsWrittenWithTheFieldsOfItsPayment) {
    PaymentInfo payment;
    payment.productId = "gems";
    DataStatPurchase purchase;
    purchase.revenue = 5;
    const std::string json = Platform::WriteJson(purchase.CopyPaymentInfo(payment));
    EXPECT_TRUE(json.starts_with(R"({"productId":"gems",)") && json.ends_with(R"("revenue":5})")) << json;
}

TEST(PluginUtilTest, Texts) {
    const Texts parts = {"a", "", "b"};
    EXPECT_EQ(Util::DecodeStructString(Util::EncodeStructString(parts)), parts);
    EXPECT_TRUE(Util::DecodeOrvaneMessage("").empty());
    EXPECT_EQ(Util::RemoveEmojiFromString("é🍎小☀🍐"), "é小☀");
    EXPECT_EQ(ToStringEx(std::vector{1, 2}, "ids"), "ids = {\n\t1,\n\t2,\n}");
    EXPECT_EQ(FacebookSDKPlugin::Base64UrlDecode("Pz8_Pn4"), "?\?\?>~");
    EXPECT_THROW(FacebookSDKPlugin::Base64UrlDecode("AAAAA"), std::invalid_argument);
}

TEST(PluginUtilTest, NumbersAndSequences) {
    EXPECT_EQ(Util::Float01MapToInteger(0.5f, 10, 0), 5);
    EXPECT_EQ(Util::Float01MapToInteger(0.01f, 0, 10), 1);
    EXPECT_EQ(Util::Float01MapToInteger(3, 0, 10), 10);
    const std::vector numbers{4, 7, 7};
    EXPECT_EQ(IndexOfEx(numbers, 7), 1);
    EXPECT_EQ(IndexOfEx(numbers, [](int n) { return n > 7; }), -1);
    EXPECT_EQ(GetWithDefault(numbers, -1, 9) + GetWithDefault(numbers, 3, 9) + GetWithDefault(numbers, 0, 9), 22);
    EXPECT_EQ(Select(
                  numbers, [](int n) { return n > 4; }, std::negate()),
              (std::vector{-7, -7}));
}

TEST(ProviderGroupsTest, TheFirstMemberWithAnAdPlays) {
    GroupAdsProvider group;
    EXPECT_FALSE(group.PlayAds({}));
    const auto empty = std::make_shared<FakeAds>(), ready = std::make_shared<FakeAds>(),
               spare = std::make_shared<FakeAds>();
    empty->hasAd = false;
    for (const auto& member : {empty, empty, ready, spare}) group.AddService(member);
    EXPECT_TRUE(group.PlayAds({}));
    group.DisposePlugin("any");
    EXPECT_EQ(empty->calls, (Texts{"play", "dispose"}));
    EXPECT_EQ(spare->calls, Texts{"dispose"});
    EXPECT_FALSE(group.IsAdsReady({}));
}

TEST(PluginsConfigTest, OnlyKnownEntriesThatAreNotNullCount) {
    struct Resource : PluginsConfigResource {
        std::optional<std::string> Read() const override { return text; }
        std::string text;
    } resource;
    resource.Use();
    auto load = [&](std::string text) {
        resource.text = std::move(text);
        return PluginsInfoManager::LoadPluginConfig(/*autoDecrypt=*/false)->m_Map;
    };
    const auto map = load(R"({"m_Map": {"MAX": {"SDKKey": "k", "adsWeight": 3}, "Other": {}, "FireBase": null,
                                        "Adjust": {"pluginName": "Mine", "events": [{"key": "a", "value": "1"}]}}})");
    ASSERT_EQ(map.Count(), 2u);
    const auto& mediation = dynamic_cast<const MAXConfigInfo&>(*map.Get("MAX"));
    EXPECT_TRUE(mediation.pluginName == "MAX" && mediation.SDKKey == "k" && mediation.adsWeight == 3);
    const auto& attribution = dynamic_cast<const AdjustConfigInfo&>(*map.Get("Adjust"));
    EXPECT_TRUE(attribution.pluginName == "Mine" && attribution.GetValue("a") == "1" &&
                attribution.GetValue("b") == "");

    EXPECT_TRUE(load("{}").IsEmpty());
    ExpectError("PluginsConfig");
    EXPECT_THROW(load(R"({"m_Map": {"MAX": {"adsWeight": []}}})"), std::runtime_error);
}
