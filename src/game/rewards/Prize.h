#pragma once
#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game {

struct ResData;

// Fills a view's block "Prize" or "Goods": its "Icon" and its "Count". Unlimited energy shows its time, and what has no
// number shows none. A block with a "TipsBtn" tells more about items.
void ShowPrize(const Node& block, const ResData& res);

}
