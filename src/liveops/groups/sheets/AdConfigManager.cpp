#include "liveops/groups/sheets/AdConfigManager.h"

#include <algorithm>
#include <optional>

#include "config/RewardLimit.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "liveops/groups/hub/ConfigHubUtil.h"
#include "liveops/groups/sheets/FindRow.h"
#include "liveops/groups/sheets/ServerSheets.h"
#include "platform/assets/Assets.h"
#include "platform/core/Letters.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "sdk/storage/records/Ads.h"

namespace Game {

namespace {

// Returns null for a text that cannot be read.
JsonValue ParseSheets(std::string_view text, std::string_view source) {
    JsonValue table;
    return !text.empty() && ReadJson(text, table, {.source = source}) ? table : JsonValue();
}

JsonValue BuiltInSheets() {
    auto asset = Assets::Load<TextAsset>(AdConfigManager::path);
    if (asset && !asset->text.empty()) return ParseSheets(asset->text, AdConfigManager::path);
    ConfigHubUtil::L("Load Configs/UserGroup/ad error!");
    return {};
}

template <class Row>
bool ServesPlayer(const Config::Table<Row>&) {
    return true;
}

// Without a segment the player has neither the shop nor any event.
bool ServesPlayer(const Config::Table<Ad::Common>& segments) {
    const int group = AdLocalConfigHandle::Storage().curGroup;
    return group == 0 ? !segments.IsEmpty() : Ad::FindRow(segments, &Ad::Common::UserTypeId, group) != nullptr;
}

enum class Source { Server, BuiltIn };

// One unreadable row refuses a whole sheet of the server's: a placement without its row would have no limit. From the
// built-in file, which nothing stands behind, only that row is left out.
template <class Row>
bool ReadSheet(Config::Table<Row>& sheet, const JsonValue& table, const std::string& name, Source source) {
    const JsonValue& rows = table[name];
    if (rows.IsNull()) return false;
    Config::Table<Row> next;
    const JsonReading reading{.anyCase = true, .dropBroken = source == Source::BuiltIn, .source = name};
    if (!rows.IsList() || !ReadJson(WriteJson(rows), next, reading)) {
        Log::Error("ex the ad sheet {0} is no list of rows", name);
        return false;
    }
    Config::RewardLimit::Apply(next);
    if (ServesPlayer(sheet) && !ServesPlayer(next)) {
        Log::Error("ex the ad sheet {0} has no row for the player's group", name);
        return false;
    }
    sheet = std::move(next);
    return true;
}

}

std::vector<std::string> AdConfigManager::SubModules() const {
    return {"Bonus", "Common", "RVAd", "InterstitialAd", "Global"};
}

bool AdConfigManager::CheckTable(const JsonValue& table) const {
    return std::ranges::all_of(SubModules(), [&](const std::string& name) { return table.Has(ToLower(name)); });
}

void AdConfigManager::InitLocal() {
    InitLocalConfig();
    InitServerConfig();
}

void AdConfigManager::InitLocalConfig() {
    if (AdServerSheets.IsCached()) {
        JsonValue table = ParseSheets(AdServerSheets.ReadCache(), "the cached ad sheets");
        if (CheckTable(table)) {
            Log::Info("AdConfigManger  走服务器缓存配置");
            return InitConfig2(table, BuiltInSheets);
        }
        Log::Error("AdConfigManger  缓存数据有误走本地配置");
    } else {
        Log::Info("AdConfigManger  没有缓存 走本地配置");
    }
    InitConfig2({}, BuiltInSheets);
}

void AdConfigManager::ServePlayer() {
    if (!ServesPlayer(GetConfig<Ad::Common>())) InitLocalConfig();
}

void AdConfigManager::InitServerConfig() {
    AdServerSheets.Request(this, {this, &AdConfigManager::OnServerText});
}

void AdConfigManager::OnServerText(const std::string& text) {
    JsonValue table = ParseSheets(text, "the server's ad sheets");
    if (!CheckTable(table)) return;
    InitConfig2(table);
    AdServerSheets.WriteCache(text);
}

void AdConfigManager::InitConfig2(const JsonValue& table, JsonValue (*fallback)()) {
    const std::vector<std::string> names = SubModules();
    auto next = names.begin();
    std::optional<JsonValue> builtIn;
    auto read = [&](auto& sheet) {
        std::string name = ToLower(*next++);
        const bool isGood = ReadSheet(sheet, table, name, Source::Server) && ServesPlayer(sheet);
        if (isGood || !fallback) return;
        if (!builtIn) builtIn = fallback();
        ReadSheet(sheet, *builtIn, name, Source::BuiltIn);
    };
    std::apply([&](auto&... sheet) { (read(sheet), ...); }, sheets);
}

bool AdConfigManager::HasGroup(int groupId) {
    if (rules.IsEmpty()) ReadSheet(rules, BuiltInSheets(), "rules", Source::BuiltIn);
    return std::ranges::any_of(rules, [&](const Ad::Rules& rule) { return rule.GroupId == groupId; });
}

// The hub's data is not read: the sheets come by their own route.
void AdConfigManager::InitConfig(const MetaData* group, std::string_view) {
    metaData = group ? *group : GetMetaDataCached().value_or(GetMetaDataDefault());
    ConfigHubUtil::L("InitConfig:" + GetModuleString());
}

}
