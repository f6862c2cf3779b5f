#pragma once
#include "events/melon/SummerWatermelonModel.h"
#include "framework/Feature.h"

namespace Game {

// Adds the debug options of an edition, which set its clock back and fill its basket.
void AddMelonOptions(Feature& feature, SummerWatermelonModel& model);

}
