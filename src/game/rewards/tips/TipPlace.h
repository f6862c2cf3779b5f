#pragma once
#include "framework/Game.h"
#include "game/rewards/CommonRewardManager.h"

namespace Game {

// Puts a bubble beside the thing that it tells about: on the wanted side, or on the opposite one if there is no room.
// The bubble shrinks to fit the screen, keeps clear of a notch, and its tail goes on pointing at the thing.
void PlaceTip(Node& bubble, Node& tail, Vec3 thing, TipDirection wanted);

}
