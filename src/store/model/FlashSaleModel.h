#pragma once
// The flash sale: six merge items for gems or videos, renewed every UTC day or for a fee. It keeps the list and its
// counters; the caller takes the price and hands out the item. Reach it through StoreModel::Instance().
//
// An index is a position in GetFlashSaleItems().items. One that names no slot reads as sold out and changes nothing.
#include <string_view>

#include "platform/core/Callback.h"
#include "store/model/SaleItem.h"

namespace Sdk {
class StorageFlashSale;
}

namespace Game {

namespace Ad {
struct FlashSale;
}

class FlashSaleModel {
public:
    enum class RefreshKind : int { NewDay = -1, Video, Diamonds };

    static StorageFlashSale& flashSale();  // as saved
    static bool IsFlashSaleOfToday();
    StorageFlashSale& GetFlashSaleItems();  // renewed first when it is due
    // Returns false and changes nothing when there is no configuration. Take the fee only after true.
    bool RefreshFlashShop(RefreshKind kind);
    CallbackList<> flashSaleRenewed;   // for the open shop window
    CallbackList<> flashVideoWatched;  // in the item's information, which may lie over that window
    const Ad::FlashSale* GetCurFlashSaleConfig() const;

    // ---- One slot
    bool IsCanBuyFlashSaleItem(int index) const { return GetBuyFlashSaleCount(index) > 0; }
    int GetBuyFlashSaleCount(int index) const;  // purchases left
    int GetFlashSaleItemBuyCount(int index) const;
    int GetFlashSaleItemPrice(int index) const;
    static int GetFlashSaleItemPrice(const StorageStoreItem& item);
    void BuyFlashSaleItem(int index);
    void BuyFlashSaleItem(StorageStoreItem& item);

    // ---- Slots that cost videos
    static std::string_view PlacementOf(const StorageStoreItem& item);
    int GetWatchRvCount(int index) const;
    void AddWatchRvCount(int index);
    void ClearWatchRvCount(int index);
    bool CanGetRvReward(int index) const;

    // ---- The whole list
    StoreItemPtr GetStorageStoreItem(int itemId) const;
    bool IsHaveFlashItem(int itemId) const;
    bool IsCanShowRefreshRvEff() const;  // every video item has been bought
    bool IsBuyFlashSaleItem() const;

private:
    bool GenerateFlashShopItems(int generation);
    void ReMapFlashSaleShop();
};

}
