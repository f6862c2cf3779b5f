#pragma once
// The rows of the global shop tables that this player gets to see, by their ad segment and spend tier.
#include <vector>

#include "framework/Game.h"

namespace Config {
struct TableEnergyPackage;
struct TableShop;
}

namespace Game {

namespace Ad {
struct Common;
}

namespace ShopShelves {

// The segment that the first call of this UTC day saw, so that the gem shelf does not change during a day. May be null.
const Ad::Common* TryRefreshGemCommon();
// The gem packs that can be bought, by price. Without a segment the folded shelf shows them all.
std::vector<const Config::TableShop*> GetGemShow(bool isFold);
bool ShowTag(const Config::TableShop& shop, bool isFold);
std::vector<const Config::TableEnergyPackage*> GetEnergyPackages();

}

}
