#include "sdk/account/PlayerPropertiesManager.h"

#include "platform/core/Clock.h"
#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "platform/data/Base64.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceFacts.h"
#include "protocol/others.pb.h"
#include "protocol/personas_api.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/account/ChangeableConfig.h"
#include "sdk/account/Shorthands.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/DeviceHelper.h"
#include "sdk/core/OutsideServices.h"
#include "sdk/storage/records/Common.h"

namespace Sdk {

namespace Log = Platform::Log;
using Platform::Preferences;
using namespace Protocol;

namespace {

constexpr double syncInterval = 120, uploadInterval = 300;
constexpr auto key = "PlayerPropertiesPb";

// Campaigns are named by hand: letter case and blanks do not count.
std::string Bare(std::string_view text) {
    std::string bare = Platform::ToLower(text);
    std::erase_if(bare, [](unsigned char letter) { return std::isspace(letter); });
    return bare;
}

}

void PlayerPropertiesManager::OnCreate() {
    personas = std::make_shared<Personas>();
}

void PlayerPropertiesManager::Forget() {
    Preferences::Delete(key);
}

void PlayerPropertiesManager::Init() {
    personas->Clear();
    isInitialized = false;
    if (auto bytes = Platform::FromBase64(Preferences::GetText(key))) personas->ParseFromString(*bytes);
    playerType = PlayerPurchaseType::Unknown;  // another player may have logged in
    Sync();
    Upload();
    FetchPlayerPurchaseType();
}

void PlayerPropertiesManager::OnFrame() {
    syncTimer += Platform::Clock::FrameTime();
    uploadTimer += Platform::Clock::FrameTime();
    if (syncTimer >= syncInterval) {
        syncTimer = 0;
        Sync();
        FetchPlayerPurchaseType();
        if (playerType != PlayerPurchaseType::Paid) FetchMarketingOverrides();
    }
    if (uploadTimer >= uploadInterval) Upload();
}

void PlayerPropertiesManager::Sync() {
    if (*isSyncing) return;
    *isSyncing = true;
    const Platform::Object* player = Framework::Presence::Owner();  // the answer is no one else's
    ChangeableConfig::Instance().FetchData();
    APIManager::Instance().Send<CGetPersonas, SGetPersonas>(
        {},
        {player,
         [this](const SGetPersonas& response) {
             *isSyncing = false;
             if (!response.has_personas()) return Log::Info("player properties: the answer has none");
             *personas = response.personas();
             Preferences::SetText(key, Platform::ToBase64(personas->SerializeAsString()));
             isInitialized = true;
         }},
        {player, [this](ErrorCode, const std::string& message, const auto*) {
             Log::Info("player properties: {0}", message);
             *isSyncing = false;
         }});
}

void PlayerPropertiesManager::Upload() {
    uploadTimer = 0;
    const StorageCommon& common = SavedCommon();
    const Platform::DeviceFacts& device = Platform::DeviceFacts::Get();
    CUpdatePersonas request;
    Personas& mine = *request.mutable_personas();
    mine.set_player_id(common.playerId);
    mine.set_player_type(AccountManager::Instance().HasBindFacebook());
    mine.set_platform("android");
    mine.set_installed_at(common.installedAt);
    mine.set_client_version(common.naviveVersion.Get());
    mine.set_res_version(common.resVersion.Get());
    mine.set_country(common.country.Get());
    mine.set_device_id(common.deviceId.Get());
    mine.set_device_memory(std::to_string(device.memoryMb));
    mine.set_device_model(device.model);
    mine.set_device_type(device.type);
    mine.set_device_os_version(device.system);
    mine.set_device_language(DeviceHelper::GetLanguage());
    mine.set_network_type(DeviceHelper::GetNetworkStatus());
    mine.set_email(common.email.Get());
    mine.set_facebook_email(common.facebookEmail.Get());
    mine.set_facebook_name(common.facebookName.Get());
    mine.set_facebook_id(common.facebookId.Get());
    APIManager::Instance().Send<CUpdatePersonas, SUpdatePersonas>(
        request, nullptr,
        [](ErrorCode, const std::string& message, const auto*) { Log::Info("player properties: {0}", message); });
}

void PlayerPropertiesManager::FetchPlayerPurchaseType() {
    const StorageCommon& common = SavedCommon();
    if (playerType == PlayerPurchaseType::Unknown)
        playerType = static_cast<PlayerPurchaseType>(common.adsPredictUserGroup.Get());
    if (common.revenueUSDCents) {
        playerType = PlayerPurchaseType::Paid;
        return;
    }
    if (common.adsUserGroupMarketingOverride && common.adsPredictUserGroup >= 1) {
        playerType = static_cast<PlayerPurchaseType>(common.adsPredictUserGroup.Get());
        return;
    }
    if (!MobileServices::Find()) return;
    ChangeableConfig::Instance().FetchData();
    constexpr std::pair<const char*, PlayerPurchaseType> predictions[] = {
        {"purchase_probability_most_likely", PlayerPurchaseType::HighPossibility},
        {"purchase_probability_middle", PlayerPurchaseType::LowPossibility},
        {"purchase_probability_least_likely", PlayerPurchaseType::NoPossibility}};
    for (auto [name, type] : predictions)
        if (MobileServices::Find()->Value(name) == "true") {
            playerType = type;
            return;
        }
}

// Whoever came through a certain campaign belongs to the group that marketing has set for it.
void PlayerPropertiesManager::FetchMarketingOverrides() {
    if (SavedCommon().marketing->campaign.empty()) return;
    CGetConfig request;
    request.set_route("campaigns_group");
    APIManager::Instance().Send<CGetConfig, SGetConfig>(
        request, {this, [this](const SGetConfig& response) { OnMarketingGroups(response.config().json()); }},
        [](ErrorCode, const std::string& message, const auto*) { Log::Warning("campaign groups: {0}", message); });
}

void PlayerPropertiesManager::OnMarketingGroups(const std::string& json) {
    Platform::JsonValue groups;
    if (json.empty() || !Platform::ReadJson(json, groups, {.source = "campaign groups"})) return;
    StorageCommon& common = SavedCommon();
    std::string campaign = Bare(common.marketing->campaign.Get());
    for (const auto& [name, value] : groups) {
        int group = value.As<int>();
        if (group < 1 || campaign.find(Bare(name)) == std::string::npos || playerType == PlayerPurchaseType::Paid)
            continue;
        playerType = static_cast<PlayerPurchaseType>(group);
        common.adsPredictUserGroup = group;
        common.adsUserGroupMarketingOverride = true;
        return;
    }
}

}
