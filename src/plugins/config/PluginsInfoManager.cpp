#include "plugins/config/PluginsInfoManager.h"

#include <stdexcept>

#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "sdk/core/EncryptDecrypt.h"

namespace Bridgekit {

using namespace Platform;

namespace {

struct PluginKind {
    const char* name;
    std::shared_ptr<const PluginsInfoBase> (*read)(const std::string& json);  // null if a member does not fit
    std::string (*write)(const PluginsInfoBase& record);
};

template <class Record>
constexpr PluginKind KindNamed(const char* name) {
    return {name,
            [](const std::string& json) -> std::shared_ptr<const PluginsInfoBase> {
                auto record = std::make_shared<Record>();
                return ReadJson(json, *record, {.anyCase = true, .source = "PluginsConfig"}) ? record : nullptr;
            },
            [](const PluginsInfoBase& record) { return WriteJson(dynamic_cast<const Record&>(record)); }};
}

constexpr PluginKind pluginKinds[] = {
    KindNamed<AdmobConfigInfo>(Constants::Admob),
    KindNamed<AdjustConfigInfo>(Constants::Adjust),
    KindNamed<AdColonyConfigInfo>(Constants::AdColony),
    KindNamed<AudienceConfigInfo>(Constants::Audience),
    KindNamed<FirebaseConfigInfo>(Constants::FireBase),
    KindNamed<FacebookConfigInfo>(Constants::FaceBook),
    KindNamed<ChartboostConfigInfo>(Constants::Chartboost),
    KindNamed<IronSourceConfigInfo>(Constants::IronSource),
    KindNamed<OrvaneAdsConfigInfo>(Constants::OrvaneAds),
    KindNamed<OneSignalConfigInfo>(Constants::OneSignal),
    KindNamed<AppLovinConfigInfo>(Constants::AppLovin),
    KindNamed<MAXConfigInfo>(Constants::MAX),
    KindNamed<TapjoyConfigInfo>(Constants::Tapjoy),
    KindNamed<APTPluginInfo>(Constants::APT),
    KindNamed<APSConfigInfo>(Constants::APS),
};

}

std::optional<std::string> PluginsConfigResource::Read() const {
    auto file = Assets::Load<TextAsset>("Settings/PluginsConfig");
    return file ? std::optional<std::string>(file->text) : std::nullopt;
}

PluginsInfoManager::PluginsInfoManager() : configInfo(LoadPluginConfig(/*autoDecrypt=*/true)) {
    if (!configInfo) Log::Warning("Load Plugin Config Failed!!");
}

std::shared_ptr<const PluginsInfoBase> PluginsInfoManager::Entry(std::string_view pluginName) const {
    if (UsePlugin(pluginName)) return configInfo->m_Map.Get(pluginName);
    Log::Error("Don't contain the plugin config : {0}", pluginName);
    return nullptr;
}

std::optional<PluginConfigInfo> PluginsInfoManager::LoadPluginConfig(bool autoDecrypt) {
    std::optional<std::string> text = PluginsConfigResource::Get().Read();
    if (!text) {
        Log::Error("the PluginConfig.txt file is not exist!!");
        return std::nullopt;
    }
    if (autoDecrypt) text = Sdk::EncryptDecrypt::Decrypt(*text);
    JsonValue document;
    if (!ReadJson(*text, document, {.source = "PluginsConfig"}) || !document.IsObject())
        throw std::runtime_error("the plugin configuration is not a JSON object");

    PluginConfigInfo info;
    const JsonValue& entries = document["m_Map"];
    if (!entries.IsObject()) return info;
    for (const PluginKind& kind : pluginKinds) {
        if (entries[kind.name].IsNull()) continue;
        auto record = kind.read(WriteJson(entries[kind.name]));
        if (!record) throw std::runtime_error(Format("the plugin configuration of {0} is unreadable", kind.name));
        info.m_Map.Add(kind.name, std::move(record));
    }
    Log::Debug("Load PluginConfig.txt from Resources Complete!");
    return info;
}

bool PluginsInfoManager::SaveToResourceJson(const PluginConfigInfo& info) {
    std::string entries;
    for (const PluginKind& kind : pluginKinds)
        if (auto record = info.m_Map.Get(kind.name))
            entries += Format(R"({0}"{1}":{2})", entries.empty() ? "" : ",", kind.name, kind.write(*record));
    const std::string text = Sdk::EncryptDecrypt::Encrypt(R"({"m_Map":{)" + entries + "}}");
    return Files::Write(Files::Join(Files::DataFolder(), "BuiltIn/PluginsConfig.txt"), text) == Files::Result::Done;
}

}
