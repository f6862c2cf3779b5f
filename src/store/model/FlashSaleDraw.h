#pragma once
// Fills the slots of one flash sale from its configuration row. Nothing here touches the save.
#include "store/model/SaleItem.h"

namespace Game {

namespace Ad {
struct FlashSale;
}

namespace FlashSaleDraw {

using Slots = std::vector<StoreItemPtr>;

Slots Scripted(const Ad::FlashSale& config);  // the row's items in their order
Slots Drawn(const Ad::FlashSale& config);     // by weight, one item of a line, building items last
// Puts items that the current orders need into the fourth and fifth slot.
void HardTaskLogic(Slots& slots, const Ad::FlashSale& config);

}

}
