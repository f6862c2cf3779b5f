#include "store/window/UIStoreFlashItem.h"

#include "common/events/EventEnum.h"
#include "common/view/ShieldButtonOnClick.h"
#include "config/merge/GameConfigManager.h"
#include "game/economy/RewardedVideos.h"
#include "game/economy/ShopAdHooks.h"
#include "game/economy/UserData.h"
#include "platform/core/Format.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Shop.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/StoreModel.h"
#include "store/window/ShopCounter.h"

namespace Game {

namespace {

void ReportFlash(Protocol::GameEventType event, const char* type, const StorageStoreItem& item) {
    GameBIManager::Instance().SendGameEvent(event, type, std::to_string(item.itemId.Get()));
}

}

void UIStoreFlashItem::PrivateAwake() {
    ShopCounter::OnTap(Child("ButtonBuy"), {this, &UIStoreFlashItem::OnClickBuy});
    CommonUtils::SetShieldButUnEnable(&Child("ButtonBuy"));  // quick taps buy several
    ShopCounter::OnTap(Child("HelpButton"), {this, [this] { ShopCounter::OpenItemInfo(storeItem->itemId); }});
    EventEnum::FLASH_SALE_REFRESH.Listen({this, &UIStoreFlashItem::Refresh});
    StoreModel::Instance().flashVideoWatched.Add({this, &UIStoreFlashItem::Refresh});
}

void UIStoreFlashItem::OnDestroy() {
    BindVideoButton({});
}

void UIStoreFlashItem::SetItemId(StoreItemPtr item, int slot) {
    storeItem = std::move(item);
    index = slot;
    if (CostType() == ShopCostType::Rv) BindVideoButton(StoreModel::PlacementOf(*storeItem));
}

void UIStoreFlashItem::BindVideoButton(std::string_view placement) {
    if (placement == videoPlacement) return;
    if (!videoPlacement.empty()) RewardedVideos::Get().RemoveButton(Child("ButtonRv"));
    videoPlacement = placement;
    if (placement.empty()) return;
    auto greyOut = [this] {
        Child("ButtonRv/Grey").SetActive(!RewardedVideos::Get().CanPlayRV(videoPlacement));
        return true;
    };
    greyOut();
    RewardedVideos::Get().MakeButton(Child("ButtonRv"), {.placement = placement,
                                                         .style = RewardedVideos::ButtonStyle::Normal,
                                                         .done = {this,
                                                                  [this](bool watched) {
                                                                      if (watched) OnVideoWatched();
                                                                  }},
                                                         .check = {this, greyOut},
                                                         .pressed = {this, &UIStoreFlashItem::OnPressVideo}});
}

// ---- Showing

UIStoreFlashItem::ShopCostType UIStoreFlashItem::CostType() const {
    if (storeItem->priceType == SaleItem::Videos) return ShopCostType::Rv;
    return storeItem->priceType == SaleItem::Coins ? ShopCostType::Coin : ShopCostType::Diamonds;
}

void UIStoreFlashItem::Refresh() {
    const auto* item = storeItem ? Config::GameConfigManager::GetItemConfig(storeItem->itemId) : nullptr;
    if (!item) return;
    Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(item->id));
    Child<Text>("ContentText").SetText(Localized(item->name_key));

    int remaining = SaleItem::PurchasesLeft(*storeItem);
    bool isVideo = CostType() == ShopCostType::Rv, isRare = item->sold_confirm;
    Child<Text>("NumberText").SetText(Localized("UI_info_text11", remaining));
    Child("RareBG").SetActive(isRare);
    Child("FlashSaleBG").SetActive(isVideo);

    Child("ButtonRv").SetActive(isVideo && remaining > 0);
    Child("ButtonBuy").SetActive(!isVideo || remaining < 1);
    Child("LuckyBalloonTag").SetActive(false);
    Child("ButtonBuy/Coin").SetActive(remaining > 0 && CostType() == ShopCostType::Coin);
    if (remaining > 0)
        SetPrice();
    else
        ShopCounter::ShowSoldOut(Child("ButtonBuy"));
}

void UIStoreFlashItem::SetPrice() {
    int price = StoreModel::GetFlashSaleItemPrice(*storeItem);
    if (CostType() == ShopCostType::Rv) {
        Child<Text>("ButtonRv/Text").SetText(Localized("button_free"));
        Child("LuckyBalloonTag").SetActive(price > 1);
        Child<Text>("LuckyBalloonTag/Text").SetText(Format("{0:N0}/{1:N0}", storeItem->rvWatched.Get(), price));
        return;
    }
    ShopCounter::ShowGemPrice(Child("ButtonBuy"), price);
    if (CostType() == ShopCostType::Coin) Child("ButtonBuy/Diamond").SetActive(false);
}

// ---- Buying

// Quick taps buy several, as long as there are some.
void UIStoreFlashItem::OnClickBuy() {
    if (CostType() != ShopCostType::Diamonds || SaleItem::PurchasesLeft(*storeItem) < 1) return;
    const ResData price{UserData::Diamond, StoreModel::GetFlashSaleItemPrice(*storeItem)};
    ReportFlash(Protocol::GAME_EVENT_SHOP_FLASHSALE_BUY, "gem", *storeItem);
    if (!UserData::Instance().CanAfford(price)) {
        ReportFlash(Protocol::GAME_EVENT_STORE_LACK_DIAMOND_POP, "gem", *storeItem);
        return ShopCounter::TellGemsAreMissing();
    }
    UserData::Reason reason = Protocol::ITEM_CHANGE_REASON_SHOP_FLASH_SALE;
    reason.data1 = std::to_string(storeItem->itemId.Get());
    reason.data2 = "1";
    UserData::Instance().ConsumeRes(price, reason);
    AddRewardItem(*storeItem, "gem");
    ReportFlash(Protocol::GAME_EVENT_SHOP_FLASHSALE_GET, "gem", *storeItem);
}

void UIStoreFlashItem::OnPressVideo() {
    watchedItem = storeItem;
    ReportFlash(Protocol::GAME_EVENT_SHOP_FLASHSALE_BUY, "rv", *storeItem);
}

void UIStoreFlashItem::OnVideoWatched() {
    StoreItemPtr item = std::exchange(watchedItem, nullptr);
    if (!item || SaleItem::PurchasesLeft(*item) < 1) return;
    StoreModel& store = StoreModel::Instance();
    // If the list was renewed meanwhile, no further video can be watched for the item, so this one is enough.
    if (item == StoreModel::flashSale().items[static_cast<size_t>(index)]) {
        store.AddWatchRvCount(index);
        if (!store.CanGetRvReward(index)) {
            Refresh();
            return ShopAdHooks::Get().OnShopOperation();
        }
        store.ClearWatchRvCount(index);
    }
    ReportFlash(Protocol::GAME_EVENT_SHOP_FLASHSALE_GET, "rv", *item);
    AddRewardItem(*item, "rv");
}

void UIStoreFlashItem::AddRewardItem(StorageStoreItem& item, const char* type) {
    const ResData goods{item.itemId, 1};
    StoreModel::Instance().BuyFlashSaleItem(item);
    UserData::Instance().AddRes(goods, {Protocol::ITEM_CHANGE_REASON_SHOP_FLASH_SALE});
    Refresh();
    ShopAdHooks::Get().OnShopOperation();
    const auto* row = Config::GameConfigManager::GetItemConfig(goods.id);
    GameBIManager::Instance().SendMergeEvent({.MergeEventType = Protocol::MERGE_ITEM_CHANGE_SHOP_FLASH_SALE,
                                              .itemAId = goods.id,
                                              .ItemALevel = row ? int(row->level) : 0,
                                              .isChange = true,
                                              .extras = {{"type", type}}});
    ShopCounter::Fly(goods, GetNode().Position());
}

}
