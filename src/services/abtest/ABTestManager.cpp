#include "services/abtest/ABTestManager.h"

#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "sdk/account/ABTestManager.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/PlayerFacts.h"

namespace ABTest {

namespace {

bool HasLocalValue(const std::string& key) {
    return !ABTestManager::GetLocalValue(key).empty();
}

}

std::string ABTestManager::GetLocalValue(const std::string& key) {
    return Sdk::SavedHome().abTestConfig.Get(key);
}

bool ABTestManager::GetBoolValue(const std::string& key, int value) {
    if (GetLocalValue(key) == std::to_string(value)) return true;
    std::string text = Sdk::ABTestManager::Instance().GetConfig(key);
    Platform::JsonValue config;
    if (text.empty() || !ReadJson(text, config, {.source = key})) return false;
    return Platform::ParseNumber<int>(config["type"].As<std::string>()) == value;
}

bool ABTestManager::IsABTestNewWorld() {
    if (HasLocalValue(RoomModeKey)) return false;
    const auto& groups = Sdk::SavedCommon().abtests;
    if (HasLocalValue("ABNewWorld") && groups.Get("ABTEST_NEW_WORLD") == "1") return true;
    if (HasLocalValue("ABTEST_NEW_WORLD2")) return true;
    return HasLocalValue("ABNewWorld2") && GetBoolValue("ABTEST_NEW_WORLD2", 1);
}

bool ABTestManager::IsOpenMergeLineABTest() {
    if (HasLocalValue("ABTEST_MERGE_LINE")) return true;
    return HasLocalValue("ABMERGELINE") && GetBoolValue("ABTEST_MERGE_LINE", 1);
}

bool ABTestManager::IsAdLocalConfigPayLevelTest() {
    if (Game::PlayerSegments::Get().IsDebugPayLevel()) return true;
    return HasLocalValue(AdLocalConfigPayLevelTestKey) && GetBoolValue("AB_TEST_AD_LOCAL_CONFIG_PAY", 1);
}

}
