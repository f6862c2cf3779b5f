#pragma once
// Short names for the sources of the plugin layer. No header includes this file.
#include <string>

#include "platform/data/Field.h"
#include "sdk/core/Settings.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"

namespace Bridgekit {

using namespace Platform;

// Returns 0 until the save has been read and the player has logged in once.
inline uint64_t KnownPlayerId() {
    return Sdk::StorageManager::Instance().Inited() ? uint64_t(Sdk::SavedCommon().playerId) : 0;
}

// The plugin layer's share of the build settings.
struct PluginSettings {
    Field<std::string> limitedLoginNonce{"LimitedLoginNonce"}, trackerUrl{"TrackerURL"}, attStateUrl{"ATT_STATE_URL"};

    static const PluginSettings& Get() { return Sdk::Settings<PluginSettings>("Settings/ConfigurationController"); }
};

}
