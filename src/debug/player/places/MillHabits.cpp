// Teaches the simple player Up the Mill: it enters through the shop, opens shutters, and goes home at a whim. Now and
// then it spends gems on another try or on the second climb.
#include <string>

#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptWorld.h"
#include "events/minigames/tower_climb/ClimbTowerModel.h"
#include "events/minigames/tower_climb/ClimbTowerPopups.h"
#include "events/minigames/tower_climb/UIClimbTowerMainController.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "store/window/UIStoreController.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr std::string_view Buttons = "Root/RewardGroup/ButtonGroup/";

// Returns whether the window is in front, with its opening animation over.
template <class Window>
Window* InFront(SimplePlayer& player) {
    if (!UIManager::Opened<Window>()) return nullptr;
    player.Wait(SimplePlayer::Patience);
    Window* window = UIManager::Opened<Window>();
    return window && player.FrontWindow() == window ? window : nullptr;
}

bool HasClimb() {
    return Tower().IsCanEnter() && !Tower().IsCanPay();
}

Booking BookGems(int price) {
    return {.change = {{UserData::Diamond, -price}}};
}

Booking BookBasket() {
    ResList basket;
    for (const auto& banked : ClimbTowerModel::ClimbTower().rewards) basket.push_back({banked->id, banked->count});
    return {.change = CountRewards(basket)};
}

bool Answer(SimplePlayer& player, std::string_view question, Booking booking) {
    player.Wait(SimplePlayer::Patience);
    player.Press("agreed", question, "Root/ButtonYse", std::move(booking));
    return true;
}

bool Climb(SimplePlayer& player) {
    auto* mill = InFront<UIClimbTowerMainController>(player);
    if (!mill || !mill->CanClick()) return mill != nullptr;
    const std::string path = mill->WindowName(), buttons(Buttons);
    const int price = Tower().RebornPrice();
    if (ClimbTowerModel::ClimbTower().state == ClimbTowerModel::Fail) {
        if (price > 0 && UserData::Instance().CanAfford(UserData::Diamond, price) && player.Pick({0, 1}) == 0)
            return player.Press("tried again at the mill", path, buttons + "ButtonRevive", BookGems(price));
        player.Press("left the basket", path, buttons + "ButtonQuit", {});
        return Answer(player, UINameConst::UIPopupClimbTowerQuit, {});
    }
    if (ClimbTowerModel::ClimbTower().state != ClimbTowerModel::Free) return false;
    const bool isPay = ClimbTowerModel::ClimbTower().isPayLevel;
    const bool isTop = Tower().LevelId(isPay) >= Tower().LastLevel(isPay);
    if (player.CanPress(path, buttons + "ButtonClaim") && (isTop || player.Pick({0, 1, 2, 3, 4, 5}) == 0)) {
        if (Tower().LevelId(isPay) > Tower().LastLevel(isPay))  // as after a restart: nobody asks
            return player.Press("went home from the mill", path, buttons + "ButtonClaim", BookBasket());
        player.Press("went home from the mill", path, buttons + "ButtonClaim", {});
        return Answer(player, UINameConst::UIPopupClimbTowerCollect, BookBasket());
    }
    std::vector<int> closed;
    for (int i = 0; i < ClimbTowerModel::Windows; ++i)
        if (!Tower().GetRewardCache(isPay, i).isOpen) closed.push_back(i + 1);
    player.Press("opened a shutter", path, Format("Root/GameGroup/Content/Content{0}", player.Pick(closed)), {});
    player.Count("shutters opened");
    return true;
}

bool BuyClimb(SimplePlayer& player) {
    const int price = Tower().GetDiamondPrice();
    if (!InFront<UIPopupClimbTowerPayController>(player) || !Tower().IsCanPay()) return false;
    if (!UserData::Instance().CanAfford(UserData::Diamond, price) || player.Pick({0, 1}) == 0) return false;
    const bool isFirst = !ClimbTowerModel::ClimbTower().isPay;
    return player.Press("paid for a climb", UINameConst::UIPopupClimbTowerPay,
                        isFirst ? "Root/RenewBuy/BuyButton" : "Root/PriceBuyButton", BookGems(price));
}

bool EnterMill(SimplePlayer& player) {
    if (!HasClimb() || !InFront<UIStoreController>(player)) return false;
    const auto tiles = UIStoreController::Instance()->GetNode().GetInChildren<ClimbTowerShopItem>(/*hiddenToo=*/false);
    if (tiles.empty() || !ScriptWorld::IsFree(tiles.front()->Child("Button"))) return false;
    player.Press("went up the mill", tiles.front()->Child("Button"));
    return true;
}

bool VisitShop(SimplePlayer& player) {
    constexpr std::string_view shopButton = "Root/ResourcesGroup/ButtonShop";
    if (!HasClimb() || !player.CanPress(UINameConst::UICurrencyGroup, shopButton)) return false;
    player.Press("went to the shop", UINameConst::UICurrencyGroup, shopButton, {});
    player.Wait(SimplePlayer::Patience);
    return true;
}

}

void AddMillHabits(Feature& feature) {
    feature.Add(PlayerHabit{"mill visits", UINameConst::UIMainHome, 20, VisitShop});
    feature.Add(PlayerDuty{"mill entered", EnterMill});
    feature.Add(PlayerDuty{"mill moves", Climb});
    feature.Add(PlayerDuty{"climbs bought", BuyClimb});
}

}
