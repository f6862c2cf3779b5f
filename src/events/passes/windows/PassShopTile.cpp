#include "events/passes/windows/PassShopTile.h"

#include <string>

#include "events/passes/windows/PassOffers.h"
#include "game/economy/UserData.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

// The tile has no room for "x2.0".
std::string ShortBonusText(int percent) {
    return percent % 100 == 0 ? "x" + std::to_string(1 + percent / 100) : BonusText(percent);
}

}

// The first season's tile sells no upgrade.
bool UIStoreItemBattlePass::IsDue(const BattlePassModel& season) {
    return season.IsForSale() || (season.Edition().number > 1 && season.CanShowUltimatePurchase());
}

void UIStoreItemBattlePass::Bind(BattlePassModel& owner) {
    season = &owner;
    if (owner.Edition().number > 1) {
        const BuyType tier = owner.FirstTier();
        ShowPack("SvipGroup", owner.GetShopId(tier), owner.GetTierGoods(tier));
        ShowPack("DeluxeGroup", owner.GetUpgradeShopId(), UpgradeWithBonus(owner));
    }
    Child<Button>("Button").clicked.Add({this, &UIStoreItemBattlePass::OnBtnBuy});
    RefreshTime();
    Every(this, "RefreshTime", 1, 1, [this] { RefreshTime(); });
}

void UIStoreItemBattlePass::ShowPack(const char* name, int shopId, const ResList& goods) {
    Node& pack = Child(name);
    pack.Child<Text>("PriceGroup/Text").SetText(StoreModel::Instance().GetPrice(shopId));
    for (const char* slot : {"Item1", "Item2", "Item3"}) pack.Child(slot).SetActive(false);
    for (const ResData& good : goods) {
        const bool isPoints = good.id == BattlePassModel::Points, isBonus = good.id == BattlePassModel::Bonus;
        Node& slot = pack.Child(isPoints ? "Item1" : isBonus ? "Item2" : "Item3");
        slot.SetActive(true);
        slot.Child<Text>("Text").SetText(isBonus ? ShortBonusText(good.count) : Utils::FormatNumber(good.count));
        if (!isPoints && !isBonus) slot.Child<Image>("Image").SetSprite(UserData::GetResourceIcon(good.id));
    }
}

void UIStoreItemBattlePass::RefreshTime() {
    GetNode().SetActive(season && IsDue(*season));
    if (!GetNode().IsActiveSelf()) return;
    Child<Text>("TimeGroup/TimeText").SetText(season->PhaseTimeText());
    if (season->Edition().number == 1) return;
    Child("SvipGroup").SetActive(!season->IsPurchase());
    Child("DeluxeGroup").SetActive(season->IsPurchase());
}

void UIStoreItemBattlePass::OnBtnBuy() {
    constexpr int fromShop = 2;
    if (!season || !IsDue(*season)) return;
    if (season->IsPurchase())
        UIManager::OpenAt<UIPopupBattlePassBuyNewUltimate>(season->Edition().names.upgrade);
    else
        UIManager::OpenAt<UIPopupBattlePassBuyNew>(season->Edition().names.buy, {.source = fromShop});
}

}
