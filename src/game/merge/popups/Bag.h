#pragma once
#include "game/merge/rules/BagSlots.h"

namespace Game {

void OpenBag(BagType area = BagType::Normal);
// What the bag button does: the very first time it explains what a bag is good for.
void TapBag();

}
