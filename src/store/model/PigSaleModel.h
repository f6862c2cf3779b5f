#pragma once
// A second daily list of sale items, which no window shows. It works like the flash sale, with fixed items. Reach it
// through StoreModel::Instance().
#include "store/model/SaleItem.h"

namespace Sdk {
class StoragePigSale;
}

namespace Game {

class PigSaleModel {
public:
    static StoragePigSale& pigSale();   // as saved
    StoragePigSale& GetPigSaleItems();  // renewed first when it is due

    void BuyPigSaleItem(int index);
    bool IsCanBuyPigSaleItem(int index) const { return GetBuyPigSaleCount(index) > 0; }
    int GetBuyPigSaleCount(int index) const;  // purchases left
    int GetPigSaleItemBuyCount(int index) const;
    int GetPigSaleItemPrice(int index) const;

    int GetPigWatchRvCount(int index) const;
    void AddPigWatchRvCount(int index);
    void ClearPigWatchRvCount(int index);
    bool CanGetPigRvReward(int index) const;

    bool IsCanBuyFreeStoreItem(int& itemID) const;  // finds the first item that was never bought

private:
    static void GeneratePigShopItems();
};

}
