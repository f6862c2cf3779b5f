#include "store/model/PigSaleModel.h"

#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "sdk/api/ServerDay.h"
#include "store/model/ShopShorthands.h"

namespace Game {

namespace {

StoreItemPtr PigSlot(int index) {
    return PigSaleModel::pigSale().items[static_cast<size_t>(index)];
}

}

StoragePigSale& PigSaleModel::pigSale() {
    return *SavedHome().pigSale;
}

StoragePigSale& PigSaleModel::GetPigSaleItems() {
    StoragePigSale& sale = pigSale();
    if (sale.forceRefresh != 0 && ServerDay::IsToday(static_cast<int64_t>(sale.refreshTime) * 1000)) return sale;
    sale.forceRefresh = 1;
    ++sale.totalRefreshCount;
    sale.refreshTime = Shop::ServerSeconds();
    GeneratePigShopItems();
    return sale;
}

void PigSaleModel::GeneratePigShopItems() {
    auto& items = pigSale().items;
    items.Clear();
    const Ad::PigSale* row = AdConfigHandle::Instance().GetPigSale();
    if (!row) return Log::Error("pigSale刷新失败-----------");
    for (size_t i = 0; i < row->Item.size(); ++i)
        items.Add(SaleItem::Make({.itemId = row->Item[i],
                                  .price = Shop::At(row->Price, i),
                                  .percentages = row->Increase,
                                  .canBuyCount = row->Times,
                                  .site = static_cast<int>(i),
                                  .priceType = row->CostType}));
}

void PigSaleModel::BuyPigSaleItem(int index) {
    if (StoreItemPtr item = PigSlot(index)) SaleItem::CountPurchase(*item);
}

int PigSaleModel::GetBuyPigSaleCount(int index) const {
    StoreItemPtr item = PigSlot(index);
    return item ? SaleItem::PurchasesLeft(*item) : 0;
}

int PigSaleModel::GetPigSaleItemBuyCount(int index) const {
    StoreItemPtr item = PigSlot(index);
    return item ? item->buyCount.Get() : 0;
}

int PigSaleModel::GetPigSaleItemPrice(int index) const {
    StoreItemPtr item = PigSlot(index);
    return item ? SaleItem::ScaledPrice(*item) : 0;
}

int PigSaleModel::GetPigWatchRvCount(int index) const {
    StoreItemPtr item = PigSlot(index);
    return item ? item->rvWatched.Get() : 0;
}

void PigSaleModel::AddPigWatchRvCount(int index) {
    if (StoreItemPtr item = PigSlot(index)) ++item->rvWatched;
}

void PigSaleModel::ClearPigWatchRvCount(int index) {
    if (StoreItemPtr item = PigSlot(index)) item->rvWatched = 0;
}

bool PigSaleModel::CanGetPigRvReward(int index) const {
    StoreItemPtr item = PigSlot(index);
    return item && item->rvWatched >= SaleItem::ScaledPrice(*item);
}

bool PigSaleModel::IsCanBuyFreeStoreItem(int& itemID) const {
    const auto& items = pigSale().items;
    auto unbought = std::ranges::find_if(items, [](const StoreItemPtr& item) { return item && item->buyCount <= 0; });
    itemID = unbought == items.end() ? 0 : (*unbought)->itemId.Get();
    return unbought != items.end();
}

}
