#pragma once
// The goods that the store hands out itself: gems, ad removal and bundles.
#include "game/economy/ResData.h"

namespace Config {
struct TableShop;
}
namespace Framework {
class Feature;
}

namespace Game::StoreContents {

inline constexpr int RemoveAdShopId = 99;

void AddKinds(Feature& feature);
bool RemovesAds(const Config::TableShop& row);
// Appends the rewards of the row's bundle and reports its merge items to analytics.
void InitBundles(int shopId, ResList& rewards);

}
