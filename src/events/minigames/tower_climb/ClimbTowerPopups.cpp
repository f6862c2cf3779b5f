#include "events/minigames/tower_climb/ClimbTowerPopups.h"

#include <string>

#include "events/minigames/tower_climb/ClimbTowerModel.h"
#include "events/minigames/tower_climb/UIClimbTowerMainController.h"
#include "framework/SceneFsm.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/ResData.h"
#include "game/economy/UserData.h"
#include "game/rewards/RewardRow.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "store/window/UIStoreController.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/windows/UIManager.h"

namespace Game {

// --- The paid climb

void UIPopupClimbTowerPayController::PrivateAwake() {
    for (const char* button : {"Root/RenewBuy/BuyButton", "Root/PriceBuyButton"})
        BindClick(button, [this] { OnClickBuy(); });
    // Midnight brings a free climb, and that comes first.
    Every(this, "CloseAtMidnight", 1, 1, [this] {
        if (!hasBought && !Tower().IsCanPay()) AnimCloseWindow();
    });
}

void UIPopupClimbTowerPayController::OnOpen() {
    const bool isFirst = !ClimbTowerModel::ClimbTower().isPay;
    const std::string price = Format(Localized("ui_tower_rush_buy"), Tower().GetDiamondPrice());
    Child("Root/RenewBuy").SetActive(isFirst);
    Child("Root/PriceBuyButton").SetActive(!isFirst);
    Child<Text>("Root/PriceBuyButton/Text").SetText(price);
    Child<Text>("Root/RenewBuy/BuyButton/Text").SetText(price);
    Child<Text>("Root/RenewBuy/BuyButton/Price/Text").SetText(Utils::FormatNumber(Tower().GetLaterPrice()));
}

// The mill behind it was only a look ahead.
void UIPopupClimbTowerPayController::OnCloseWindow(bool /*destroy*/) {
    if (!hasBought) UIClimbTowerMainController::CloseClimbs();
}

void UIPopupClimbTowerPayController::OnClickBuy() {
    if (hasBought || !Tower().IsCanPay()) return;
    if (Tower().BuyWithGems()) {
        hasBought = true;
        CloseNow();
        return UIClimbTowerMainController::OpenClimb();
    }
    // A shop that is open already comes to the front.
    auto showGems = [] {
        UIStoreController::OpenUI(SceneFsm::Current() == StatusType::Game ? "diamond_game" : "diamond_main",
                                  ShowArea::Gem);
    };
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_info_text14"),
                                          .OKCallback = {this, showGems},
                                          .OKButtonText = Localized("question_gems")});
}

// --- Going home

void UIPopupClimbTowerQuitController::PrivateAwake() {
    BindClick("Root/ButtonNo", [this] { AnimCloseWindow(); });
    BindClick("Root/ButtonYse", [this] {
        std::exchange(args.yes, {})();
        AnimCloseWindow();
    });
}

void UIPopupClimbTowerQuitController::OnOpen() {
    ResList basket;
    for (const auto& banked : ClimbTowerModel::ClimbTower().rewards) basket.push_back({banked->id, banked->count});
    Child<RewardRow>("Root/Rewards").Show(basket);
}

// --- The shop's tile

void ClimbTowerShopItem::AddTo(Node& shelf) {
    Node* tile = Views::Create("ActivityLocal/ClimbTower/ShopItem", &shelf);
    if (!tile) return;
    tile->SetName("ClimbTower");
    tile->Attach<ClimbTowerShopItem>();
}

void ClimbTowerShopItem::OnCreate() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* enter = &Child("Button");
    for (const char* button : {"Button", "ButtonBuy"}) Child<Button>(button).clicked.Add({this, OnClickBuy});
    Every(this, "InvokeUpdate", 0, 1, [this] { InvokeUpdate(); });
    guide.RegisterTarget(ClimbTower, enter, {.topLayers = {enter}});
}

// The first frame in which it is seen: the shop may have opened on its other shelf.
void ClimbTowerShopItem::OnStart() {
    if (Tower().IsCanEnter()) GuideSubSystem::Instance().Trigger(ClimbTower);
}

void ClimbTowerShopItem::InvokeUpdate() {
    const bool canEnter = Tower().IsCanEnter();
    Child("Button").SetActive(canEnter && !Tower().IsPayEnter());
    Child("Closed").SetActive(!canEnter && !Tower().IsPayEnter());
    Child("ButtonBuy").SetActive(Tower().IsPayEnter());
    Child("TagGroup").SetActive(canEnter);
    auto& text = Child<Text>("NumberText");
    if (!Tower().IsOpen())
        return text.SetText(
            Format(Localized("UI_unlock_tips"), FunctionUnlock::GetUnlockValue(FuncUnlockType::ClimbTower)));
    text.SetText(Format(Localized("UI_info_text37"), canEnter ? Tower().GetEnterNum() : 0));
    Child<Text>("ButtonBuy/Text").SetText(Utils::FormatNumber(Tower().GetDiamondPrice()));
}

void ClimbTowerShopItem::OnClickBuy() {
    if (!Tower().IsCanEnter()) return;
    if (Tower().IsCanPay()) {
        UIManager::Open<UIPopupClimbTowerPayController>();
        return;
    }
    Tower().CountEntry();
    UIClimbTowerMainController::OpenClimb();
}

}
