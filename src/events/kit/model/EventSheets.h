#pragma once
#include <string_view>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "platform/core/Log.h"

namespace Game {

// Loads an event's FeatureConfig from the server's text. Returns false, and leaves the sheets in use alone, if the text
// is unreadable, incomplete or breaks a rule of the class (`void Check(SheetCheck&)`). An empty text stands for the
// built-in sheets.
template <class Sheets>
bool LoadSheets(std::string_view json) {
    Sheets& sheets = Sheets::Instance();
    if (json.empty()) {
        sheets.InitConfig();
        const std::string slip = SheetCheck::FindSlip(sheets);
        if (!slip.empty()) Platform::Log::Error("[sheets] {0} breaks the rules of its event: {1}", Sheets::path, slip);
        return slip.empty();
    }
    return sheets.TakeRemote(json, [&](Sheets& next) {
        const std::string slip = SheetCheck::FindSlip(next);
        if (!slip.empty()) Platform::Log::Warning("[sheets] the server's {0} is refused: {1}", Sheets::path, slip);
        return slip.empty();
    });
}

}
