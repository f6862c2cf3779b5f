#include "store/model/SaleItem.h"

#include <cmath>

#include "store/model/ShopShorthands.h"

namespace Game {

StoreItemPtr SaleItem::Make(const Terms& terms) {
    auto item = std::make_shared<StorageStoreItem>();
    item->itemId = terms.itemId;
    item->price = terms.price;
    item->priceIdex.AddRange(terms.percentages);
    item->canBuyCount = terms.canBuyCount;
    item->site = terms.site;
    item->priceType = terms.priceType;
    return item;
}

int SaleItem::ScaledPrice(const StorageStoreItem& item) {
    auto purchase = static_cast<size_t>(item.buyCount.Get());
    int percent = purchase < item.priceIdex.Count() ? item.priceIdex[purchase] : 0;
    return static_cast<int>(std::ceil(static_cast<float>(percent) * static_cast<float>(item.price.Get()) / 100));
}

int SaleItem::PurchasesLeft(const StorageStoreItem& item) {
    return std::max(0, item.canBuyCount - item.buyCount);
}

void SaleItem::CountPurchase(StorageStoreItem& item) {
    ++item.buyCount;
    item.buyTime = Shop::ServerSeconds();
}

}
