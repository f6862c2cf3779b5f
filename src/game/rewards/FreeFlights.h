#pragma once
// Lists of rewards that keep nobody waiting: input stays free, and everything starts at once. FlyObjectManager's own
// lists lock input until they have landed.
#include <vector>

#include "game/economy/ResData.h"
#include "game/rewards/RewardData.h"
#include "platform/core/Callback.h"

namespace Game {

class UICurrencyGroupController;
struct ItemChangeReasonArgs;

namespace FreeFlights {

// Hides the slots and flies what they show. Their window may close meanwhile.
void Fly(const std::vector<RewardData>& slots, UICurrencyGroupController* bar);
// Starts in the middle of the screen.
void Fly(const ResList& rewards, Callback<> landed);
// Grants a small prize, for which a window would be too much.
void Pay(const ResList& rewards, const ItemChangeReasonArgs& reason);

}

}
