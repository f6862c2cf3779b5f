#pragma once
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "platform/core/Log.h"

namespace Game::ConfigHubUtil {

inline constexpr int DefaultGroupId = 0;
inline constexpr int NoGroup = -1;

// Every version comparison of the hub goes by the Android version.
inline int GetCurrentVersion(int /*versionIOS*/, int versionAndroid) {
    return versionAndroid;
}

inline std::string GetCacheModuleKey(std::string_view guid) {
    return "ConfigHub_" + std::string(guid);
}

inline void L(std::string_view text) {
    Log::Info("ConfigHub -> {0}", text);
}
inline void E(std::string_view text) {
    Log::Error("ConfigHub -> {0}", text);
}

inline std::string DebugString(const std::string& text) {
    constexpr size_t shown = 200;
    if (text.size() <= shown) return text;
    return Platform::Format("{0}...", std::string_view(text).substr(0, shown));
}

}
