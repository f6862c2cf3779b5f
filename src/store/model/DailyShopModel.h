#pragma once
// What the shop counts by the day: the purchases of each entry, with their rising price, and the free item. Their
// `buyTime` tells to which day the counts belong. The caller takes the price and hands out the goods. Reach it through
// StoreModel::Instance().
#include <vector>

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Sdk {
class StorageStoreItem;
}

namespace Game {

// Something else in the shop that can be free, such as the tower climb. Features register it with Feature::Add.
struct FreeShopOffer {
    Query<bool> isAvailable;
};

class DailyShopModel {
public:
    // The next purchase costs the entry's base price plus the counter's `priceAdd`.
    StorageStoreItem& GetStorageItem(int shopID);
    void AddItemCount(int shopID, const std::vector<int>& priceIdx);
    int GetTodayBuyCount(int shopID);

    // The item can be claimed while its `buyCount` is 0. Its `itemId` is 0 when the segment has no free item.
    StorageStoreItem& GetDailyFreeStorageItem();
    void AddDailyFreeBuyCount();  // counts the claim and chooses tomorrow's item
    bool IsDailyFreeWaiting();
    bool IsCanGetFree();  // this, or anything else in the shop

    void RefreshDailyShop() { dailyShopRenewed.Raise(); }
    CallbackList<> dailyShopRenewed;  // for the open shop window

private:
    static void GenFreeStorage(StorageStoreItem& free);
};

}
