#pragma once

namespace Game {

// The two stores of the bag window.
enum class BagType : int { Normal = 1, Building = 2 };

void OpenBag(BagType area = BagType::Normal);
// What the bag button does: the very first time it explains what a bag is good for.
void TapBag();

}
