#pragma once
// Lists of amounts that keep nobody waiting: input stays free, and everything starts at once. FlyObjectManager's own
// lock input until they have landed.
#include "game/economy/ResData.h"
#include "platform/core/Callback.h"

namespace Game {

struct ItemChangeReasonArgs;

namespace FreeFlights {

// Starts in the middle of the screen.
void Fly(const ResList& rewards, Callback<> landed);
// Grants a small prize, for which a window would be too much.
void Pay(const ResList& rewards, const ItemChangeReasonArgs& reason);
// True while something that a window has shown flies.
bool AreWindowsRewardsFlying();

}

}
