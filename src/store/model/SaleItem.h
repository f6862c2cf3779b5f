#pragma once
// The rules that the slots of the flash sale and of the pig sale share.
#include <memory>
#include <vector>

#include "framework/Game.h"

namespace Sdk {
class StorageStoreItem;
}

namespace Game {

using StoreItemPtr = std::shared_ptr<StorageStoreItem>;

namespace SaleItem {

enum PriceType : int { Diamonds = 1, Coins, Videos };

struct Terms {
    int itemId = 0, price = 0;
    std::vector<int> percentages;  // of the price, by purchase
    int canBuyCount = 0, site = 0, priceType = Diamonds;
};
StoreItemPtr Make(const Terms& terms);

int ScaledPrice(const StorageStoreItem& item);  // 0 beyond the last percentage
int PurchasesLeft(const StorageStoreItem& item);
void CountPurchase(StorageStoreItem& item);

}

}
