#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Game {

enum class MergeBoardThemeEnum : int { Default, Mermaid, RecoverCoin, CoinLeaderBoard, ThemeDecoration };

// A skin for the four backgrounds of the merge screen. Its feature adds the row and calls
// MergeMainController::UpdateBgGroupByTheme in BoardHooks::screenShown.
struct MergeBoardTheme {
    enum Slot { Top, Task, Board, Main, SlotCount };  // the screen, the order strip, the board's frame, its cells

    MergeBoardThemeEnum id;
    // Returns the path of a slot's view. It is asked when the theme is first shown.
    Query<std::string, Slot> path;
};

}
