// Teaches the simple player The Lucky Dip: it takes the free dip and watches it to its end. It buys none.
#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "events/offers/lottery/RechargeLotteryModel.h"
#include "framework/Feature.h"
#include "platform/widgets/Button.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

// Returns null unless the window is open and no reward window covers it.
Button* FindDipButton() {
    const UIManager& windows = UIManager::Instance();
    UIWindow* window = windows.GetOpenedWindowByPath(UINameConst::UIRechargeLotteryMain);
    if (!window || windows.GetOpenedWindowByPath(UINameConst::UIPopupReward)) return nullptr;
    return &window->Child<Button>("Root/BuyButton");
}

bool WatchDip(SimplePlayer& player) {
    const Button* button = FindDipButton();
    if (!button || button->Interactable()) return false;
    player.Wait(1);
    return true;
}

bool TakeFreeDip(SimplePlayer& player) {
    const RechargeLotteryModel& lottery = RechargeLotteryModel::Instance();
    if (!lottery.ShowRedPoint() || !player.CanPress(UINameConst::UIRechargeLotteryMain, "Root/BuyButton")) return false;
    player.Press("dipped", UINameConst::UIRechargeLotteryMain, "Root/BuyButton", {});
    player.Wait(SimplePlayer::Patience);
    return true;
}

}

void AddLuckyDipHabits(Feature& feature) {
    feature.Add(PlayerDuty{"dips watched", WatchDip});
    feature.Add(PlayerDuty{"dips taken", TakeFreeDip});
}

}
