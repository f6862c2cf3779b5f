#pragma once
#include <string_view>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/model/SheetsLoader.h"
#include "platform/core/Log.h"

namespace Game {

// Loads an event's FeatureConfig from the server's JSON. An empty text stands for the built-in sheets. Returns false,
// and leaves the sheets in use alone, if the new ones are unreadable, incomplete or break a rule of the class
// (`void Check(SheetCheck&)`).
template <class Sheets>
bool LoadSheetsText(std::string_view json) {
    using Platform::Log::Level;
    auto isSound = [isBuiltIn = json.empty()](Sheets& next) {
        const std::string slip = SheetCheck::FindSlip(next);
        if (!slip.empty())
            Platform::Log::Write(isBuiltIn ? Level::Error : Level::Warning,
                                 Format("[sheets] {0} {1} is refused: {2}", isBuiltIn ? "the built-in" : "the server's",
                                        Sheets::path, slip));
        return slip.empty();
    };
    Sheets& sheets = Sheets::Instance();
    return json.empty() ? sheets.TakeShipped(isSound) : sheets.TakeRemote(json, isSound);
}

template <class Sheets>
inline constexpr SheetsLoader LoadSheets{LoadSheetsText<Sheets>, Sheets::path};

}
