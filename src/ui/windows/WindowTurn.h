#pragma once
// Held by a routine that opens several windows by itself, one after the other: the pop-ups of a moment of play, the end
// of a race. Until it ends, UIManager::CanShowOtherWindows says no, so nothing else opens in the pauses between them.
//
//   Routine ShowResult() {
//       WindowTurn turn;
//       ...
#include <memory>
#include <optional>

#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

class WindowTurn {
public:
    WindowTurn();
    WindowTurn(const WindowTurn&) = delete;
    static bool IsTaken();  // by anybody

private:
    std::shared_ptr<const void> held;
};

// Keeps other windows from opening as long as its node shows: the player is choosing something outside any window.
class TakesWindowTurn : public Component {
    void OnShow() override { turn.emplace(); }
    void OnHide() override { turn.reset(); }

    std::optional<WindowTurn> turn;
};

}
