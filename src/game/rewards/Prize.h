#pragma once
#include <string>

#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game {

struct ResData;

// What the "i" on an item tells besides the item itself.
enum class PrizeInfo {
    Chances,  // of what is in a box
    Source,   // where the player can get it
    Both,
    Nothing,
};

struct PrizeLook {
    PrizeInfo info = PrizeInfo::Chances;
    bool alwaysCounts = false;  // also a single item
    bool isForSale = false;     // stays what it is, also if it would turn into something else as a gift
};

// Fills the "Icon" and "Count" of a <Goods> slot, or of the <Prize> inside a slot. Unlimited energy shows its duration,
// and a single item shows no number unless the look asks for it. A "TipsBtn" opens the information about an item. See
// RewardRow for a list.
void ShowPrize(const Node& slot, const ResData& prize, PrizeLook look = {});

// How the game writes the amount of a prize: "240" coins, "x2" apples, "30m" of unlimited energy, and nothing for the
// end of adverts. A single item has no number unless it always counts.
std::string AmountText(const ResData& res, bool alwaysCounts = true);

}
