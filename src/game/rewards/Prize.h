#pragma once
#include <string>

#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game {

struct ResData;

// Fills the "Icon" and "Count" of a <Goods> slot, or of the <Prize> inside a slot. Unlimited energy shows its duration,
// and a single item shows no number. A "TipsBtn" opens the information about an item. See RewardRow for a list.
void ShowPrize(const Node& slot, const ResData& res);

// Returns the count as a number, but a duration for unlimited energy and nothing for the end of adverts.
std::string PlainCountText(const ResData& res);

}
