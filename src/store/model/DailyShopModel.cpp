#include "store/model/DailyShopModel.h"

#include "common/random/Choice.h"
#include "config/merge/GameConfigManager.h"
#include "framework/Registry.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "sdk/api/ServerDay.h"
#include "store/model/ShopShorthands.h"

namespace Game {

namespace {

// New sheets may lack an item that the free shop still lists or has on offer.
bool CanBeGiven(int itemId) {
    return UserData::IsResource(itemId) || Config::GameConfigManager::GetItemConfig(itemId);
}

bool BeginsDay(StorageStoreItem& counter) {
    counter.buyTime = ServerDay::TimeOfToday(counter.buyTime);
    if (counter.buyTime != 0) return false;
    counter.buyTime = Shop::ServerMs();
    return true;
}

}

// ---- Purchases of the day

StorageStoreItem& DailyShopModel::GetStorageItem(int shopID) {
    auto& counters = SavedHome().storeItems;
    if (!counters.ContainsKey(shopID)) Log::Info("新增商品存档 {0}", shopID);
    StorageStoreItem& counter = *counters.GetOrAdd(shopID);
    if (BeginsDay(counter)) counter.buyCount = counter.priceAdd = counter.rvWatched = 0;
    return counter;
}

void DailyShopModel::AddItemCount(int shopID, const std::vector<int>& priceIdx) {
    StorageStoreItem& counter = GetStorageItem(shopID);
    counter.priceAdd += Shop::At(priceIdx, static_cast<size_t>(counter.buyCount.Get()));
    ++counter.buyCount;
}

int DailyShopModel::GetTodayBuyCount(int shopID) {
    return GetStorageItem(shopID).buyCount;
}

// ---- The free item. Its `priceAdd` counts all claims, and its `priceIdex` lists the items of the current cycle.

StorageStoreItem& DailyShopModel::GetDailyFreeStorageItem() {
    StorageStoreItem& free = *SavedHome().dailyFree;
    if (BeginsDay(free)) free.buyCount = 0;
    if (!CanBeGiven(free.itemId)) {
        free.itemId = 0;
        GenFreeStorage(free);
    }
    return free;
}

void DailyShopModel::AddDailyFreeBuyCount() {
    StorageStoreItem& free = GetDailyFreeStorageItem();
    ++free.buyCount;
    ++free.priceAdd;
    GenFreeStorage(free);
}

void DailyShopModel::GenFreeStorage(StorageStoreItem& free) {
    const Ad::DailyFreeShop* row = AdConfigHandle::Instance().GetDailyFreeShop();
    if (!row) return;
    if (auto claims = static_cast<size_t>(free.priceAdd.Get());
        claims < row->FirstItems.size() && CanBeGiven(row->FirstItems[claims])) {
        free.itemId = row->FirstItems[claims];
        free.itemCount = Shop::At(row->FirstItemCounts, claims);
    } else {
        std::vector<int> normalItems = row->NormalItems;
        std::erase_if(normalItems, [](int id) { return !CanBeGiven(id); });
        if (normalItems.empty()) return;
        std::vector<int> pool = normalItems;
        std::erase_if(pool, [&](int id) { return free.priceIdex.Contains(id); });
        if (pool.empty()) {
            pool = normalItems;
            free.priceIdex.Clear();
        }
        free.itemId = IListExtensions::RandomPickOne(pool);
        free.itemCount = Shop::At(row->NormalItemCounts, Shop::IndexOf(row->NormalItems, free.itemId));
        free.priceIdex.Add(free.itemId);
    }
    Log::Info("免费商品存档重置 {0}  PriceAdd {1} 配置id {2}", free.itemId, free.priceAdd, row->Id);
}

bool DailyShopModel::IsDailyFreeWaiting() {
    const StorageStoreItem& free = GetDailyFreeStorageItem();
    return free.itemId != 0 && free.buyCount < 1;
}

bool DailyShopModel::IsCanGetFree() {
    return IsDailyFreeWaiting() ||
           std::ranges::any_of(Registry<FreeShopOffer>::All(), [](const auto& offer) { return offer.isAvailable(); });
}

}
