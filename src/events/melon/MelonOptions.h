#pragma once
#include "events/melon/MelonEvent.h"
#include "events/melon/SummerWatermelonModel.h"
#include "framework/Feature.h"

namespace Game {

// Adds the debug options that all editions have, which set the clock back and sell packs.
void AddMelonOptions(Feature& feature, MelonEvent& model);
// Adds those of the editions with two boards, which fill the basket.
void AddMelonBoardOptions(Feature& feature, SummerWatermelonModel& model);

}
