#pragma once
// The shop and the purchase shortcuts around it.
#include "sdk/storage/Record.h"

namespace Sdk {

// One slot in which something is sold. The shop's items, the daily free item, the slots of the two sales and the
// colouring event's daily shop all use it, each with a part of the fields.
class StorageStoreItem : public StorageBase {
public:
    Saved<int64_t> buyTime{"buyTime"};  // milliseconds in the shop, server seconds in the two sales
    Saved<int> buyCount{"buyCount"};    // on the day of `buyTime`, or since the sale was built
    Saved<int> itemId{"itemId"};
    Saved<int> itemCount{"itemCount"};
    Saved<int> price{"price"};
    Saved<int> priceAdd{"priceAdd"};  // today's price increase
    Saved<int> rvWatched{"rvWatched"};
    Saved<int> site{"site"};  // display position
    Saved<int> canBuyCount{"canBuyCount"};
    Saved<int> priceType{"priceType"};  // sales: 1 diamonds, 3 videos; colouring event: 0 diamonds, 2 free
    // price in per cent for each further purchase; for the free item the ids already given
    StorageList<int> priceIdex{"priceIdex"};
};

// One-time flags of the shop and the price group of the gem shop.
class StorageShop : public StorageBase {
public:
    Saved<double> lastPurchase{"lastPurchase"};                         // kept for old saves
    StorageList<int> purchasedSpecialList{"purchasedSpecialList"};      // kept for old saves
    Saved<bool> gotNoAds{"gotNoAds"};                                   // ads are bought off, for good
    StorageList<int> purchasedShopItemList{"purchasedShopItemList"};    // kept for old saves
    Saved<int64_t> gemGroupLastRefreshTime{"gemGroupLastRefreshTime"};  // server milliseconds
    Saved<int> gemGroupId{"gemGroupId"};
    // How far each recent store transaction has come; see PurchaseLedger. A change goes to the server at once.
    StorageDictionary<std::string, int> transactions{"transactions", /*syncForce=*/true, /*syncForceRemote=*/true};
};

// The flash sale, built anew each server day.
class StorageFlashSale : public StorageBase {
public:
    Saved<uint64_t> refreshTime{"refreshTime"};                      // server seconds
    Saved<uint64_t> diamongs_refresh_time{"diamongs_refresh_time"};  // server seconds
    Saved<int> refreshCount_diamonds{"refreshCount_diamonds"};
    Saved<uint64_t> rv_refresh_time{"rv_refresh_time"};  // server seconds
    Saved<int> refreshCount_Rv{"refreshCount_Rv"};
    StorageList<StorageStoreItem> items{"items"};  // at most 6
    Saved<int> refreshCount{"refreshCount"};       // kept for old saves
    Saved<int> forceRefresh{"forceRefresh"};       // 0 makes the next read build the sale anew
    Saved<int> totalRefreshCount{"totalRefreshCount"};
    Saved<int> curConfigGroup{"curConfigGroup"};
};

// The pig sale, built anew each server day.
class StoragePigSale : public StorageBase {
public:
    Saved<uint64_t> refreshTime{"refreshTime"};  // server seconds
    StorageList<StorageStoreItem> items{"items"};
    Saved<int> forceRefresh{"forceRefresh"};  // 0 makes the next read build the sale anew
    Saved<int> totalRefreshCount{"totalRefreshCount"};
    Saved<int> curConfigGroup{"curConfigGroup"};  // kept for old saves
};

// The daily offer to buy a resource that ran out, by resource id.
class StorageBuyResource : public StorageBase {
public:
    Saved<int> buyResourcesId{"buyResourcesId"};  // the offer row in force; below 1 none is made
    // device seconds, the UTC midnight at which the day ends
    StorageDictionary<int, int64_t> popupResTime{"popupResTime"};
    StorageDictionary<int, bool> isCloseResView{"isCloseResView"};  // closed today's offer without buying
    StorageDictionary<int, int> buyResIndex{"buyResIndex"};         // step within the offer
};

// The player's spend tier, settled day by day; most offers choose their contents by it.
class StoragePayLevel : public StorageBase {
public:
    Saved<int> dayId{"dayId"};  // server day settled last; 0 until the first
    Saved<int> payLevel{"payLevel"};
    Saved<int> continuePayDays{"continuePayDays"};      // in a row
    Saved<int> continueUnPayDays{"continueUnPayDays"};  // in a row
    Saved<float> curDayPayValue{"curDayPayValue"};
    Saved<bool> hasPay{"hasPay"};
    Saved<int> groupId{"groupId"};
};

// The package offered when energy runs low.
class StorageEnergyPackage : public StorageBase {
public:
    Saved<int> popTimes{"popTimes"};              // offer periods on the day of `lastInCdTime`
    Saved<int> onPackPopTimes{"onPackPopTimes"};  // shown within the current period
    Saved<int64_t> lastInCdTime{"lastInCdTime"};  // server milliseconds, start of the current period
    Saved<bool> isPurchase{"isPurchase"};
};

// The energy multiplier of producer taps.
class StorageEnergyTorrent : public StorageBase {
public:
    Saved<bool> isOpen{"isOpen"};
    Saved<bool> isShowStart{"isShowStart"};  // introduced
    Saved<bool> isOpened{"isOpened"};
    Saved<int> multiply{"multiply"};              // 1, 2, 4 or 8; 0 is unset
    Saved<int64_t> maxStartTime{"maxStartTime"};  // server milliseconds at which the eight-fold mode ends
};

}
