#include "sdk/core/ConfigurationController.h"

#include <gtest/gtest.h>

#include "platform/data/Json.h"
#include "sdk/api/APIConfig.h"
#include "sdk/core/EncryptDecrypt.h"

namespace {

using Sdk::ConfigurationController;

TEST(Settings, AReleaseBuildHasItsOwnServersAndAllOthersTheCommonOnes) {
    ConfigurationController settings;
    ASSERT_TRUE(Platform::ReadJson(R"({"version": 0, "API_Server_URL_Release": "r", "API_Server_URL_Beta": "b",
        "API_Server_Timeout_Release": 9})",
                                   settings));
    EXPECT_EQ(settings.APIServerURL(), "r");
    EXPECT_EQ(settings.APIServerTimeout(), 9);
    settings.version = Sdk::VersionStatus::Local;
    EXPECT_EQ(settings.APIServerURL(), "b");
    EXPECT_EQ(settings.APIServerTimeout(), 15);
}

TEST(Settings, OneGroupOfRoutesMayBeChosen) {
    auto& group = ConfigurationController::Instance().API_Config_Class_Name;
    auto has = [](const char* request) { return Sdk::APIConfig::Find(request) != nullptr; };
    EXPECT_TRUE(has("CLogin") && has("CGetABTestConfig") && has("CGetPrediction"));
    EXPECT_FALSE(has("SLogin"));
    group = "FernholdAPIConfig";
    EXPECT_TRUE(has("CLogin") && has("CGetPrediction"));
    EXPECT_FALSE(has("CGetABTestConfig"));
    group = "";
}

TEST(Settings, ShippedTextsCanBeCiphered) {
    ConfigurationController::Instance().TextKey = "sixteen letters!";
    std::string text = Sdk::EncryptDecrypt::Encrypt("{\"a\": 1}");
    EXPECT_EQ(text.size(), 24u);
    EXPECT_EQ(Sdk::EncryptDecrypt::Decrypt(text), "{\"a\": 1}");
    for (const char* damaged : {"", "?", "QUJD"}) EXPECT_EQ(Sdk::EncryptDecrypt::Decrypt(damaged), "");
}

}
