#pragma once
#include "events/melon/MelonEvent.h"
#include "events/melon/SummerWatermelonModel.h"
#include "framework/Feature.h"

namespace Game {

// Adds the debug options that all editions have, which set the clock back and sell packs.
void AddMelonOptions(Feature& feature, MelonEvent& model);
// Adds those that put a melon of any level into the basket.
void AddMelonLevelOptions(Feature& feature, MelonEvent& model);
// Adds these and the others of the editions with two boards.
void AddMelonBoardOptions(Feature& feature, SummerWatermelonModel& model);

}
