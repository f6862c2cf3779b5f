#pragma once
#include <string>

#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "platform/core/Callback.h"

namespace Game {

enum class MergeBoardThemeEnum : int { Default, Mermaid, RecoverCoin, CoinLeaderBoard, ThemeDecoration };

// A skin for the four backgrounds of the merge screen. Mermaid and RecoverCoin come with the screen. A feature shows
// one by calling MergeMainController::UpdateBgGroupByTheme in BoardHooks::screenShown.
struct MergeBoardTheme {
    enum Slot { Top, Task, Board, Main, SlotCount };  // the screen, the order strip, the board's frame, its cells

    MergeBoardThemeEnum id;
    // Returns the path of a slot's view. It is asked when the theme is first shown. A tablet prefers the top slot's
    // view with "_Pad" appended.
    Query<std::string, Slot> path;
};

// The star league answers this with the path of its current skin.
class RecoverCoinSkin : public Replaceable<RecoverCoinSkin> {
public:
    virtual std::string GetAssetPathWithSkinName(const std::string& path) const { return path; }
};

}
