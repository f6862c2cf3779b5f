#pragma once
// Says which outside services are switched on, and gives each its keys and ad units. The configuration is written in
// assets/settings/ciphered/PluginsConfig.json and ships ciphered. A service is on when it has an entry there.
//
// Instance() throws while the document is damaged. Without a document every service is off.
#include <memory>
#include <optional>
#include <string>

#include "framework/Replaceable.h"
#include "framework/Singleton.h"
#include "platform/data/OrderedMap.h"
#include "plugins/config/PluginInfos.h"

namespace Bridgekit {

struct PluginConfigInfo {
    Platform::OrderedMap<std::string, std::shared_ptr<const PluginsInfoBase>> m_Map;
};

// Reads the shipped text. Tests and debug tools replace it.
class PluginsConfigResource : public Framework::Replaceable<PluginsConfigResource> {
public:
    virtual std::optional<std::string> Read() const;
};

class PluginsInfoManager : public Framework::Singleton<PluginsInfoManager> {
public:
    PluginsInfoManager();

    bool UsePlugin(std::string_view pluginName) const { return configInfo && configInfo->m_Map.Has(pluginName); }
    // Returns null for an entry of another class, and logs an error if there is no entry at all.
    template <class T>
    std::shared_ptr<const T> GetPluginConfig(std::string_view pluginName) const {
        return std::dynamic_pointer_cast<const T>(Entry(pluginName));
    }

    static std::optional<PluginConfigInfo> LoadPluginConfig(bool autoDecrypt);
    static bool SaveToResourceJson(const PluginConfigInfo& info);  // for build tools; the game never writes it

private:
    std::shared_ptr<const PluginsInfoBase> Entry(std::string_view pluginName) const;

    std::optional<PluginConfigInfo> configInfo;
};

}
