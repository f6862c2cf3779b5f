#pragma once
#include "events/racing/rounds/SpeedRaceModel.h"
#include "framework/Game.h"
#include "platform/core/Object.h"
#include "platform/time/Routine.h"

namespace Game {

// Shows a result that has been paid, after `delay` seconds: the prize and a chest that is due, or the loss, and at last
// the start window of the next race. It belongs to no window, so it goes on however those are closed.
Routine PlaySpeedRaceEnding(Ref<SpeedRaceModel> race, RaceResult result, double delay);

}
