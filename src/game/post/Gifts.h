#pragma once
#include "game/economy/ResData.h"

namespace Game {

// Returns what the player can be given of the gifts that a letter or a coupon names. An id that is neither a resource
// nor a merge item is logged and left out, and the count of a merge item is limited: each lies in the reward queue.
ResList AcceptGifts(ResList gifts);

}
