#pragma once
#include "framework/Game.h"
#include "platform/core/Object.h"
#include "platform/time/Routine.h"

namespace Game {

class SpeedRaceModel;

// Awards the race after `delay` seconds. Then it shows the prize and a chest that is due, or the loss, and at last the
// start window of the next race. It belongs to no window, so it goes on however those are closed.
Routine PlaySpeedRaceEnding(Ref<SpeedRaceModel> race, double delay);

}
