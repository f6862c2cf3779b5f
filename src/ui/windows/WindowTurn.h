#pragma once
// Held by a routine that opens several windows by itself, one after the other: the pop-ups of a moment of play, the end
// of a race. Until it ends, UIManager::CanShowOtherWindows says no, so nothing else opens in the pauses between them.
//
//   Routine ShowResult() {
//       WindowTurn turn;
//       ...
#include <memory>

#include "framework/Game.h"

namespace Game {

class WindowTurn {
public:
    WindowTurn();
    WindowTurn(const WindowTurn&) = delete;
    static bool IsTaken();  // by anybody

private:
    std::shared_ptr<const void> held;
};

}
