#pragma once
#include <string_view>

#include "config/FeatureConfig.h"
#include "platform/core/Log.h"

namespace Game {

// Loads an event's FeatureConfig from the server's text. Returns false, and leaves the sheets in use alone, if the text
// is unreadable, incomplete or of no use. An empty text stands for the built-in sheets.
//
// The class says what its rules rely on in `bool DropBadRows()`: it leaves out each row with lists of unequal length, a
// price of 0 or an unknown id, and returns whether the event can be played with the rest.
//
//   bool DropBadRows() {
//       Packages.Keep([](const Package& pack) { return PackRows::AreContents(pack.RewardId, pack.Amount); });
//       return Levels.Keep([](const Level& level) { return level.Score > 0; });
//   }
//
// A class with `bool IsSound() const` in its place refuses the whole text for one bad row.
template <class Sheets>
bool LoadSheets(std::string_view json) {
    auto isUsable = [](Sheets& sheets) {
        if constexpr (requires { sheets.DropBadRows(); })
            return sheets.DropBadRows();
        else if constexpr (requires { sheets.IsSound(); })
            return sheets.IsSound();
        else
            return true;
    };
    Sheets& sheets = Sheets::Instance();
    if (!json.empty()) {
        bool isTaken = sheets.TakeRemote(json, isUsable);
        if (!isTaken) Platform::Log::Warning("the server's {0} cannot be used", Sheets::path);
        return isTaken;
    }
    sheets.InitConfig();
    const bool canBePlayed = isUsable(sheets);
    if (!canBePlayed) Platform::Log::Error("{0} breaks the rules of its event", Sheets::path);
    return canBePlayed;
}

}
