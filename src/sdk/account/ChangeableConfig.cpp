#include "sdk/account/ChangeableConfig.h"

#include "framework/Presence.h"
#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "protocol/account.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/core/OutsideServices.h"
#include "sdk/storage/records/Common.h"

namespace Sdk {

namespace Log = Platform::Log;
using Platform::Preferences;

namespace {

constexpr auto groupKey = "group", allGroupsKey = "groupAll", taichiKey = "taichi_configs";

bool Holds(std::string_view list, std::string_view entry) {
    for (size_t start = 0; start <= list.size();) {
        size_t end = std::min(list.find(',', start), list.size());
        if (list.substr(start, end - start) == entry) return true;
        start = end + 1;
    }
    return false;
}

}

void ChangeableConfig::FetchData(bool immediately) {
    if (!MobileServices::Find()) return;
    int64_t age = immediately || ConfigurationController::Instance().IsDebug() ? 0 : 12 * 3600;
    MobileServices::Find()->FetchValues(
        age, {this, [this](bool success) {
                  if (success) OnFetched();
                  Log::Info(success ? "Remote data loaded and ready" : "Fetch failed for unknown reason");
              }});
}

void ChangeableConfig::OnFetched() {
    hasNewRemoteData = true;
    if (MobileServices::Find()->Value("marketing_purchase_probability_most_likely") == "true")
        MobileServices::Find()->TrackEvent("prediction_payer", {});
    groupId = GetGroups();
    if (!groupId.empty()) {
        Protocol::CGetTestGroups request;
        request.set_group_id(groupId);
        APIManager::Instance().Send<Protocol::CGetTestGroups, Protocol::SGetTestGroups>(
            request,
            {Framework::Presence::Owner(),
             [this](const Protocol::SGetTestGroups& response) {
                 if (response.group_ids_size()) SetGroupId(response.group_ids(0));
             }},
            [](Protocol::ErrorCode, const std::string& message, const auto*) {
                Log::Info("test groups: {0}", message);  // A new player is not logged in yet.
            });
    }
    // Countries that the new text does not name keep their rows.
    decltype(taichiConfigs) fetched;
    std::string text = MobileServices::Find()->Value(taichiKey);
    if (text.empty()) return;
    Log::Info("taichi config fetched {0}", text);
    if (!Platform::ReadJson(text, fetched, {.source = taichiKey})) return;
    for (auto& [country, platforms] : fetched) taichiConfigs[country] = std::move(platforms);
}

const TaichiAC25Config& ChangeableConfig::GetTaichiAC25Config() const {
    static const TaichiAC25Config standard;
    const std::string& home = SavedCommon().country;
    const auto* rows = taichiConfigs.Find("OTHERS");
    for (const auto& [country, platforms] : taichiConfigs)
        if (Platform::EqualIgnoringCase(country, home)) rows = &platforms;
    const auto* config = rows ? rows->Find("android") : nullptr;
    return config ? *config : standard;
}

std::string ChangeableConfig::AddChangeableConfig(const std::string& key, const std::string& value) {
    if (key.empty() || value.empty()) return "";
    defaults[key] = value;
    return GetRemoteStringValue(key);
}

std::string ChangeableConfig::GetRemoteStringValue(const std::string& key) const {
    if (key.empty()) Log::Warning("ChangeableConfig: key must not be null or empty");
    std::string value = MobileServices::Find() ? MobileServices::Find()->Value(key) : "";
    if (!value.empty()) return value;
    const std::string* standard = defaults.Find(key);
    return standard ? *standard : "";
}

std::string ChangeableConfig::GetGroups() const {
    if (!groupId.empty() || !MobileServices::Find()) return groupId;
    return MobileServices::Find()->Value(groupKey);
}

bool ChangeableConfig::IsTargetPlayer() const {
    return !Preferences::GetText(groupKey).empty();
}
std::string ChangeableConfig::GetGroupsAll() const {
    return Preferences::GetText(allGroupsKey);
}

void ChangeableConfig::ForgetGroups() {
    groupId.clear();
    for (const char* key : {groupKey, allGroupsKey}) Preferences::Delete(key);
    if (auto* attribution = AttributionService::Find()) attribution->SetPartnerParameter("abtests", "");
}

void ChangeableConfig::SetGroupId(const std::string& id) {
    groupId = id;
    if (id.empty()) return Preferences::Delete(groupKey);
    Preferences::SetText(groupKey, id);
    if (auto* attribution = AttributionService::Find()) attribution->SetPartnerParameter("abtests", id);
    std::string all = GetGroupsAll();
    if (Holds(all, id)) return;
    all += (all.empty() ? "" : ",") + id;
    Log::Info("ABTest: Add new group:{0}, all group:{1}", id, all);
    Preferences::SetText(allGroupsKey, all);
}

}

template class Framework::Manager<Sdk::ChangeableConfig>;
