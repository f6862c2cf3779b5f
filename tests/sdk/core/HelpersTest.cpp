// The small helpers around Utils: texts, the device.
#include "platform/SceneTest.h"
#include "platform/device/DeviceFacts.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/core/DeviceHelper.h"
#include "sdk/core/PluginEvents.h"
#include "sdk/core/SingleActionManager.h"
#include "sdk/core/Utils.h"

using namespace Sdk;

class SdkHelpersTest : public SceneTest {};

TEST_F(SdkHelpersTest, TextsAreFormattedAndFiltered) {
    const std::pair<std::string, const char*> cases[] = {
        {Utils::FormatSize(-1), "0K"},
        {Utils::FormatSize(50), "0.1K"},
        {Utils::FormatSize(1536), "1.5K"},
        {Utils::FormatSize(1'048'576), "1.0M"},
        {Utils::FormatMoney(-1250), "-$1,250.00"},
        {Utils::GetTimeString("%ms", 2), "2000"},
        {Utils::GetTimeString("%ss.%ms", 2), "02.0"},
        {Utils::Validate("Jü\tne\u200B 🍎果"), "Jüne 果"},
        {Utils::ValidateEx("Jü ne!🍎7"), "Jüne7"},
        {Utils::GetMD5Hash("é"), "D1457B72C3FB323A2671125AEF3EAB5D"},
        {*Utils::ConvertJsonString(R"({"a":[1],"b":{}})"), "{\n    \"a\": [\n        1\n    ],\n    \"b\": {}\n}"},
        {DeepLinkEvent::Data(Utils::ParseQueryString("x?Title=a&route=shop")).route, "shop"},
        {DeepLinkEvent::Data(Utils::ParseQueryString("x?Title=a&route=shop")).title, ""},
    };
    for (const auto& [got, wanted] : cases) EXPECT_EQ(got, wanted);
}

TEST_F(SdkHelpersTest, AFrozenKeyRunsAgainAfterItsTime) {
    int runs = 0;
    for (int i = 0; i < 5; ++i, Frame(0.4)) SingleActionManager::ExecuteOnceInFreezeTime("key", 1000, [&] { ++runs; });
    EXPECT_EQ(runs, 2);
}

TEST_F(SdkHelpersTest, TheSystemIsDescribedInTheServersWords) {
    auto& facts = Platform::DeviceFacts::Get();
    const Platform::DeviceFacts real = facts;
    const std::pair<const char*, std::pair<int, int>> systems[] = {
        {"Android OS 13 / API-33 (TP1A)", {33, 0}}, {"Android API-", {0, 0}}, {"Linux 6.1.0-13", {6, 1}}};
    for (const auto& [name, numbers] : systems) {
        facts.system = name;
        EXPECT_EQ(DeviceHelper::GetOSVersionNumbers(), numbers) << name;
    }
    facts.language = "en";
    EXPECT_EQ(DeviceHelper::GetLanguage(), "English");
    facts = real;
}

TEST_F(SdkHelpersTest, ABuildingSnapsToTheNearestQuarterTurn) {
    Platform::Node& building = *Platform::Node::Create("building", &root);
    for (auto [given, snapped] : {std::pair{45.f, 0.f}, {46, 90}, {135, 90}, {200, 180}, {-50, 270}, {316, 0}}) {
        building.SetLocalAngles({10, given, 20});
        Utils::AmendBuildingRotation(building);
        ExpectNear(building.LocalAngles(), {10, snapped, 20});
    }
}
