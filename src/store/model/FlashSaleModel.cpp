#include "store/model/FlashSaleModel.h"

#include "common/events/EventEnum.h"
#include "config/merge/GameConfigManager.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/ShopAdHooks.h"
#include "liveops/groups/ADConstDefine.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "liveops/groups/AdTables.h"
#include "sdk/api/ServerDay.h"
#include "store/model/FlashSaleDraw.h"
#include "store/model/ShopShorthands.h"

namespace Game {

namespace {

constexpr size_t mostFlashSlots = 6;
constexpr int scriptedGenerations = 1;

StoreItemPtr FlashSlot(int index) {
    return FlashSaleModel::flashSale().items[static_cast<size_t>(index)];
}

AdConfigHandle::Rows<Ad::FlashSale> RowsOfSegment() {
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    return segment ? AdConfigHandle::Instance().GetFlashSales(segment->FlashSale)
                   : AdConfigHandle::Rows<Ad::FlashSale>();
}

}

StorageFlashSale& FlashSaleModel::flashSale() {
    return *SavedHome().flashSale;
}

// ---- Renewing

bool FlashSaleModel::IsFlashSaleOfToday() {
    auto& renewed = flashSale().refreshTime;
    renewed = ServerDay::TimeOfToday(static_cast<int64_t>(renewed) * 1000) / 1000;
    return renewed != 0;
}

StorageFlashSale& FlashSaleModel::GetFlashSaleItems() {
    StorageFlashSale& sale = flashSale();
    ReMapFlashSaleShop();
    const bool isDayOver = !IsFlashSaleOfToday();
    if (isDayOver && !sale.items.IsEmpty()) sale.items.Clear();
    if ((isDayOver || sale.forceRefresh == 0) && GenerateFlashShopItems(sale.totalRefreshCount + 1)) {
        sale.forceRefresh = 1;
        sale.refreshTime = Shop::ServerSeconds();
    }
    return sale;
}

// Draws the list anew when the saved one no longer fits the tables.
void FlashSaleModel::ReMapFlashSaleShop() {
    StorageFlashSale& sale = flashSale();
    auto broken = std::ranges::find_if(sale.items, [](const StoreItemPtr& item) {
        return !item || item->canBuyCount == 0 || item->price == 0 ||
               !Config::GameConfigManager::GetItemConfig(item->itemId);
    });
    if (sale.items.Count() > mostFlashSlots && sale.forceRefresh == 1)
        Log::Error("重新映射商店物品---->存档中物品大于{0}", mostFlashSlots);
    else if (broken != sale.items.end())
        Log::Error("重新映射商店物品---->存档中物品被删除 Id-->{0}", *broken ? (*broken)->itemId.Get() : 0);
    else
        return;
    GenerateFlashShopItems(sale.totalRefreshCount);
}

bool FlashSaleModel::RefreshFlashShop(RefreshKind kind) {
    StorageFlashSale& sale = flashSale();
    if (!GenerateFlashShopItems(sale.totalRefreshCount + 1)) return false;
    // Without the stamp the next read could throw away the list that the player has just paid for.
    sale.forceRefresh = 1;
    sale.refreshTime = Shop::ServerSeconds();
    if (kind == RefreshKind::Video) {
        ++sale.refreshCount_Rv;
        sale.rv_refresh_time = Shop::ServerSeconds();
    } else if (kind == RefreshKind::Diamonds) {
        ++sale.refreshCount_diamonds;
        sale.diamongs_refresh_time = Shop::ServerSeconds();
    }
    EventEnum::FLASH_SALE_REFRESH.Post();
    flashSaleRenewed.Raise();
    ShopAdHooks::Get().OnShopOperation();
    return true;
}

// The first row whose threshold the player's decoration coins have not passed, or else the one with the highest.
const Ad::FlashSale* FlashSaleModel::GetCurFlashSaleConfig() const {
    const Ad::FlashSale* highest = nullptr;
    for (const Ad::FlashSale* row : RowsOfSegment()) {
        if (row->Type != 0) continue;
        if (row->StarNum >= SavedHome().totalDecoCoin) return row;
        if (!highest || row->StarNum > highest->StarNum) highest = row;
    }
    return highest;
}

bool FlashSaleModel::GenerateFlashShopItems(int generation) {
    const Ad::FlashSale* config = GetCurFlashSaleConfig();
    if (!config) {
        Log::Error("闪购刷新失败-----------");
        return false;
    }
    FlashSaleDraw::Slots slots;
    if (generation <= scriptedGenerations) {
        const auto rows = RowsOfSegment();
        auto script = std::ranges::find_if(rows, [&](const Ad::FlashSale* row) { return row->Type == generation; });
        if (script != rows.end()) slots = FlashSaleDraw::Scripted(**script);
    } else {
        slots = FlashSaleDraw::Drawn(*config);
        FlashSaleDraw::HardTaskLogic(slots, *config);
    }
    StorageFlashSale& sale = flashSale();
    sale.curConfigGroup = int(AdConfigHandle::Instance().GetCommon()->FlashSale);
    sale.totalRefreshCount = generation;
    sale.items.Clear();
    sale.items.AddRange(slots);
    return true;
}

// ---- One slot

int FlashSaleModel::GetBuyFlashSaleCount(int index) const {
    StoreItemPtr item = FlashSlot(index);
    return item ? SaleItem::PurchasesLeft(*item) : 0;
}

int FlashSaleModel::GetFlashSaleItemBuyCount(int index) const {
    StoreItemPtr item = FlashSlot(index);
    return item ? item->buyCount.Get() : 0;
}

int FlashSaleModel::GetFlashSaleItemPrice(int index) const {
    StoreItemPtr item = FlashSlot(index);
    return item ? GetFlashSaleItemPrice(*item) : 0;
}

int FlashSaleModel::GetFlashSaleItemPrice(const StorageStoreItem& item) {
    return item.priceIdex.IsEmpty() ? item.price.Get() : SaleItem::ScaledPrice(item);
}

void FlashSaleModel::BuyFlashSaleItem(int index) {
    if (StoreItemPtr item = FlashSlot(index)) BuyFlashSaleItem(*item);
}

void FlashSaleModel::BuyFlashSaleItem(StorageStoreItem& item) {
    SaleItem::CountPurchase(item);
    EventEnum::FLASH_SALE_REFRESH.Post();
}

// ---- Slots that cost videos

std::string_view FlashSaleModel::PlacementOf(const StorageStoreItem& item) {
    if (item.site == 4) return ADConstDefine::Rv_FLASH_BUY;
    if (item.site == 5) return ADConstDefine::Rv_FLASH_BUY2;
    return {};
}

int FlashSaleModel::GetWatchRvCount(int index) const {
    StoreItemPtr item = FlashSlot(index);
    return item ? item->rvWatched.Get() : 0;
}

void FlashSaleModel::AddWatchRvCount(int index) {
    if (StoreItemPtr item = FlashSlot(index)) ++item->rvWatched;
}

void FlashSaleModel::ClearWatchRvCount(int index) {
    if (StoreItemPtr item = FlashSlot(index)) item->rvWatched = 0;
}

bool FlashSaleModel::CanGetRvReward(int index) const {
    StoreItemPtr item = FlashSlot(index);
    return item && item->rvWatched >= GetFlashSaleItemPrice(*item);
}

// ---- The whole list

StoreItemPtr FlashSaleModel::GetStorageStoreItem(int itemId) const {
    for (const StoreItemPtr& item : flashSale().items)
        if (item && item->itemId == itemId) return item;
    return nullptr;
}

bool FlashSaleModel::IsHaveFlashItem(int itemId) const {
    StoreItemPtr item = GetStorageStoreItem(itemId);
    return item && SaleItem::PurchasesLeft(*item) > 0 && FunctionUnlock::IsOpen(FuncUnlockType::FlashSale);
}

bool FlashSaleModel::IsCanShowRefreshRvEff() const {
    bool hasVideoItem = false;
    for (const StoreItemPtr& item : flashSale().items) {
        if (!item || item->priceType != SaleItem::Videos) continue;
        if (item->buyCount < 1) return false;
        hasVideoItem = true;
    }
    return hasVideoItem;
}

bool FlashSaleModel::IsBuyFlashSaleItem() const {
    return std::ranges::any_of(flashSale().items, [](const StoreItemPtr& item) { return item && item->buyCount > 0; });
}

}
