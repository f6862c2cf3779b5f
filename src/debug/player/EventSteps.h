#pragma once
// Steps that the habits of many events share. SimplePlayer::TakeUp joins an event.
#include <string_view>

#include "debug/player/SimplePlayer.h"
#include "framework/Game.h"
#include "ui/windows/UIWindow.h"

namespace Platform {
class Node;
}

namespace Game {

// Spreads out the pile under which an icon lies. Returns false if it lies under none.
bool Uncover(SimplePlayer& player, const Node& icon);
// Swipes the order strip until a button in it can be pressed. Returns whether it can.
bool BringIntoView(SimplePlayer& player, const Node& button);
// Taps an event's icon in the strip. Returns false if it is not there.
bool OpenEntry(SimplePlayer& player, std::string_view key, const Booking& booking = {});

// A duty: waits while the window in front moves something that the player should see.
template <class Window>
bool WatchWindow(SimplePlayer& player) {
    const auto* window = dynamic_cast<const Window*>(SimplePlayer::FrontWindow());
    if (!window || !window->IsBusy()) return false;
    player.Wait(1);
    return true;
}

}
