#pragma once
#include <string_view>

#include "config/FeatureConfig.h"
#include "platform/core/Log.h"

namespace Game {

// Loads an event's FeatureConfig from the server's text, or from the built-in one when that is empty, unreadable or
// incomplete. If the class has `bool IsSound() const`, sheets from the server that fail it are dropped as well. Put
// there whatever the rules rely on: lists of equal length, prices above zero, ids that exist.
template <class Sheets>
void LoadSheets(std::string_view json) {
    Sheets& sheets = Sheets::Instance();
    sheets.InitConfig(json);
    if constexpr (requires { sheets.IsSound(); }) {
        if (sheets.ConfigFromRemote && !sheets.IsSound()) {
            Platform::Log::Warning("the server's {0} breaks the rules of its event; using the built-in one",
                                   Sheets::path);
            sheets.InitConfig();
        }
        if (!sheets.IsSound()) Platform::Log::Error("{0} breaks the rules of its event", Sheets::path);
    }
}

}
