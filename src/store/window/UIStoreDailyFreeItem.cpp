#include "store/window/UIStoreDailyFreeItem.h"

#include "config/merge/GameConfigManager.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Shop.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/StoreModel.h"
#include "store/window/ShopCounter.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

void UIStoreDailyFreeItem::PrivateAwake() {
    ShopCounter::OnTap(Child("ButtonBuy"), {this, &UIStoreDailyFreeItem::OnBtnBuy});
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::DailyFreeInfo, &Child("ButtonBuy"),
                                              {.topLayers = {&GetNode()}});
}

void UIStoreDailyFreeItem::Refresh() {
    const StorageStoreItem& free = StoreModel::Instance().GetDailyFreeStorageItem();
    bool isResource = UserData::IsResource(free.itemId);
    const auto* item = isResource ? nullptr : Config::GameConfigManager::GetItemConfig(free.itemId);
    GetNode().SetActive(isResource || item);
    if (!isResource && !item) return;

    Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(free.itemId));
    Child<Text>("ContentText").SetText(item ? Localized(item->name_key) : Utils::FormatNumber(free.itemCount.Get()));
    bool canClaim = free.buyCount < 1;
    Child<Text>("TagGrouo/Text").SetText(Localized(canClaim ? "ui_shop_tips_now" : "ui_shop_tips_next"));
    if (canClaim)
        ShopCounter::ShowGemPrice(Child("ButtonBuy"), 0);
    else
        ShopCounter::ShowSoldOut(Child("ButtonBuy"));
}

void UIStoreDailyFreeItem::OnBtnBuy() {
    const Ad::DailyFreeShop* row = AdConfigHandle::Instance().GetDailyFreeShop();
    const StorageStoreItem& free = StoreModel::Instance().GetDailyFreeStorageItem();
    if (row && free.buyCount < 1) {
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_STORE_BUY_SUCCESS, "", "",
                                                std::to_string(row->Id));
        ShopCounter::HandOver({free.itemId, free.itemCount}, GetNode().Position());
        StoreModel::Instance().AddDailyFreeBuyCount();
        Refresh();
    }
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::DailyFreeInfo);
}

}
