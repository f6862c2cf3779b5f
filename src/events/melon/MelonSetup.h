#pragma once
#include "events/kit/EventSetup.h"
#include "events/melon/MelonEvent.h"
#include "store/model/PurchaseTrial.h"

namespace Game {

// Joins what every edition of the melon event has: its small windows, icons, pop-ups, packs, orders and debug options.
// The edition adds its main window, its album and the rules of its boards.
void AddMelonEvent(Feature& feature, EventSetup& event, MelonEvent& model);

}
