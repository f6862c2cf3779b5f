#include "events/offers/lottery/UIRechargeLotteryController.h"

#include <algorithm>
#include <string>

#include "common/view/ShieldButtonOnClick.h"
#include "events/offers/OfferEvents.h"
#include "events/offers/lottery/LotteryWalk.h"
#include "events/offers/lottery/RechargeLotteryItem.h"
#include "events/offers/lottery/RechargeLotteryModel.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Completing.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/StoreModel.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/Countdown.h"

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition RechargeLotteryFree{3201};

void UIRechargeLotteryController::PrivateAwake() {
    for (int i = 0; i < Config::RechargeLotteryConfigManager::Slots; ++i)
        items.push_back(Child(Format("Root/Middle/Grid{0}", i)).Require<RechargeLotteryItem>());
    CommonUtils::SetShieldButUnEnable(BindClick("Root/BuyButton", [this] { OnSkeletonButtonClicked(); }));
    EventEnum::RECHARGE_LOTTERY_PURCHASE_SUCCESS.Listen(
        {this, [this] {
             // The spin may have been used or settled since; the button would then begin another payment.
             if (RechargeLotteryModel::Instance().Storage().curRechargeCanSpin) OnSkeletonButtonClicked();
         }});
    Every(this, "UpdateTime", 1, 1, [this] { UpdateTime(); });
}

void UIRechargeLotteryController::OnOpen() {
    if (IsBusy()) return;
    RefreshView();
    Node* button = &Child("Root/BuyButton");
    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.RegisterTarget(RechargeLotteryFree, button, {.topLayers = {button}});
    // The tutorial says that the spin is free, and makes the player tap.
    const RechargeLotteryModel::Spin* spin = RechargeLotteryModel::Instance().CurRechargeConfig();
    if (spin && spin->RechargeType == RechargeLotteryModel::Spin::Free) guide.Trigger(RechargeLotteryFree);
}

// --- Closing

// An unlocked spin keeps the window open into the next run, so this countdown takes the place of the one that ends with
// a run.
void UIRechargeLotteryController::OnFirstFrame() {
    Child("Root/TimeGroup").Require<Countdown>()->Run({this, [this] { return Owner().PhaseTimeLeft(); }});
}

void UIRechargeLotteryController::UpdateTime() {
    const RechargeLotteryModel& model = RechargeLotteryModel::Instance();
    if (IsBusy() || StoreModel::Instance().IsPaying()) return;
    if (!model.IsOpenToPlayer() && !model.Storage().curRechargeCanSpin) return AnimCloseWindow();
    if (shownSpin != model.CurRechargeConfig()) RefreshView();  // another run has come
}

// --- The wheel

void UIRechargeLotteryController::RefreshView() {
    RefreshReward();
    RefreshButton();
}

void UIRechargeLotteryController::RefreshReward() {
    for (const RechargeLotteryModel::Slot* slot : RechargeLotteryModel::Instance().RewardConfigs())
        if (slot->Order >= 1 && slot->Order <= std::ssize(items)) items[slot->Order - 1]->Init(*slot);
}

void UIRechargeLotteryController::RefreshButton() {
    const RechargeLotteryModel& model = RechargeLotteryModel::Instance();
    shownSpin = model.CurRechargeConfig();
    if (!shownSpin) return;
    std::string label = shownSpin->RechargeType != RechargeLotteryModel::Spin::Paid ? Localized("UI_common_free")
                        : model.Storage().curRechargeCanSpin                        ? Localized("ui_draw_button_draw")
                                                             : StoreModel::Instance().GetPrice(shownSpin->RechargeId);
    Child<Text>("Root/BuyButton/Text").SetText(label);
    Child<Text>("Root/BuyButton/GreyText").SetText(label);
}

// --- A spin

void UIRechargeLotteryController::OnSkeletonButtonClicked() {
    GuideSubSystem::Instance().FinishCurrent(RechargeLotteryFree);
    RechargeLotteryModel& model = RechargeLotteryModel::Instance();
    if (IsBusy() || !shownSpin) return;
    if (!model.GetCurRechargeRewardIndex()) return;  // a spin that could win nothing is neither made nor sold

    const bool isOutdated = shownSpin != model.CurRechargeConfig();  // another run has come
    RefreshView();
    if (const RechargeLotteryModel::Slot* drawn = model.DrawUnlockedSpin())
        Start(this, SimulateSpin(drawn));
    else if (!isOutdated && model.IsOnOffer())
        model.Sell({.shopId = shownSpin->RechargeId, .pack = shownSpin->Id});
}

Routine UIRechargeLotteryController::SimulateSpin(const Config::RechargeLotteryReward* drawn) {
    constexpr float afterglowSeconds = 0.5f, blinkSeconds = 0.2f, admireSeconds = 1.5f;
    RechargeLotteryModel& model = RechargeLotteryModel::Instance();
    const std::string run = model.Storage().activityId;
    const std::vector<int> available = model.GetAvailableRewardList();
    const LotteryWalk walk{.slotsLeft = static_cast<int>(available.size()),
                           .drawnPosition = static_cast<int>(
                               std::ranges::find(available, static_cast<int>(drawn->Order)) - available.begin())};
    Busy busy = StayOpen();
    ShowButton(false);
    Child<Animator>("Root/Middle/Barrel").Play("rattle");
    for (int step = 0; step < walk.TotalStep(); ++step) {
        items[available[step % walk.slotsLeft] - 1]->Show(RechargeLotteryItem::Light::On, afterglowSeconds);
        co_await Seconds(walk.SecondsAfter(step));
    }
    Child<Animator>("Root/Middle/Barrel").Play("idle");
    items[drawn->Order - 1]->ShowFinal(blinkSeconds);
    co_await Seconds(admireSeconds);

    // Another run may have taken the wheel away. Then it has settled the spin.
    Task<> shown;
    if (model.Storage().activityId == run && model.CompleteSpin(*drawn, Completing(shown))) {
        items[drawn->Order - 1]->SetFinish(true);
        co_await shown;
    }
    busy.reset();
    if (model.IsAllDone()) {
        AnimCloseWindow();
        co_return;
    }
    RefreshView();
    ShowButton(true);
    UpdateTime();
}

void UIRechargeLotteryController::ShowButton(bool isOn) {
    Child<Button>("Root/BuyButton").SetInteractable(isOn);
    Child("Root/BuyButton/Grey").SetActive(!isOn);
    Child("Root/BuyButton/GreyText").SetActive(!isOn);
}

}
