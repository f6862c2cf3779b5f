#include "store/window/UIStoreEnergyItem.h"

#include "config/merge/GameConfigManager.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdOfferTables.h"
#include "platform/widgets/Button.h"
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

enum PriceKind : int { ForNothing, ForGems };

}

bool UIStoreEnergyItem::CanSell(const Ad::EnergyShop& row) {
    bool hasPrice = row.Price.size() >= 2 && (row.Price[0] == ForNothing || row.Price[0] == ForGems);
    bool hasGoods =
        row.ItemCount > 0 && (UserData::IsResource(row.ItemId) || Config::GameConfigManager::GetItemConfig(row.ItemId));
    if (!hasPrice || !hasGoods) Log::Warning("energy row {0} is left out: it lacks a price or goods", row.Id);
    return hasPrice && hasGoods;
}

void UIStoreEnergyItem::PrivateAwake() {
    ShopCounter::OnTap(Child("ButtonBuy"), {this, &UIStoreEnergyItem::OnBtnBuy});
}

void UIStoreEnergyItem::InitItem(const Ad::EnergyShop& row) {
    offer = &row;
    Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(row.ItemId));
    Child<Text>("ContentText").SetText(Localized(row.Name, int(row.ItemCount)));
    Refresh();
}

bool UIStoreEnergyItem::CostsGems() const {
    return offer->Price[0] == ForGems;
}

bool UIStoreEnergyItem::IsSoldOut() const {
    return StoreModel::Instance().GetTodayBuyCount(offer->Id) >= offer->Amount;
}

int UIStoreEnergyItem::Cost() const {
    return offer->Price[1] + StoreModel::Instance().GetStorageItem(offer->Id).priceAdd;
}

void UIStoreEnergyItem::Refresh() {
    if (IsSoldOut())
        ShopCounter::ShowSoldOut(Child("ButtonBuy"));
    else
        ShopCounter::ShowGemPrice(Child("ButtonBuy"), CostsGems() ? Cost() : 0);
}

void UIStoreEnergyItem::OnBtnBuy() {
    if (IsSoldOut()) return;
    const ResData cost{UserData::Diamond, Cost()};
    const GameBIManager::Texts extras{{"type", CostsGems() ? "diamond" : "Free"},
                                      {"amount", std::to_string(cost.count)}};
    auto report = [&](Protocol::GameEventType event) {
        GameBIManager::Instance().SendGameEvent(event, "", "", std::to_string(offer->Id), extras);
    };

    // A free row with a base price asks the player to hold that many gems, and takes none.
    if (UserData::Instance().CanAfford(cost)) {
        if (CostsGems()) {
            constexpr double rest = 0.5;  // a tap too many would buy again, and for more
            UserData::Instance().ConsumeRes(cost, {Protocol::ITEM_CHANGE_REASON_DAILY_ENERGY_CHEST});
            Child<Button>("ButtonBuy").Rest(rest);
        } else {
            report(Protocol::GAME_EVENT_STORE_BUY_SUCCESS);
        }
        StoreModel::Instance().AddItemCount(offer->Id, offer->Price_idex);
        ShopCounter::HandOver({offer->ItemId, offer->ItemCount}, GetNode().Position());
        Refresh();
    } else if (CostsGems()) {
        ShopCounter::TellGemsAreMissing();
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_STORE_LACK_DIAMOND_POP);
    }
    report(Protocol::GAME_EVENT_STORE_BUY);
}

}
