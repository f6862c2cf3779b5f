#include "game/rewards/UICurrencyGroupController.h"

#include <algorithm>

#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "framework/SceneFsm.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/UserData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/ExperienceProgress.h"
#include "game/rewards/FlightTools.h"
#include "platform/animation/Animator.h"
#include "platform/core/Number.h"
#include "platform/scene/Canvas.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/widgets/RedDot.h"
#include "ui/windows/WindowHooks.h"

namespace Game {
namespace {

constexpr auto AllGroups = "Root/ResourcesGroup";
constexpr auto EnergyGroup = "Root/ResourcesGroup/CurrencyBarGroup1",
               CoinGroup = "Root/ResourcesGroup/CurrencyBarGroup0", GemGroup = "Root/ResourcesGroup/CurrencyBarGroup2",
               LevelGroup = "Root/ResourcesGroup/Slider", ShopButton = "Root/ResourcesGroup/ButtonShop";

// The number stands in the middle of what its picture and the plus button leave.
void ShowAddButton(Node& group, bool on) {
    constexpr float picture = 35, button = 43, margin = 12;
    group.Child("ButtonAdd").SetActive(on);
    group.Child("Text").SetInset(Node::Edge::Left, picture, group.Size().x - picture - (on ? button : margin));
}

std::string MinutesAndSeconds(int64_t milliseconds) {
    return Format("{0:D2}:{1:D2}", milliseconds / 60'000, milliseconds / 1000 % 60);
}

}

void UICurrencyGroupController::PrivateAwake() {
    isPlayDefaultAudio = false;
    restingPlace = Child(AllGroups).AnchoredPosition();
    for (auto [resId, path] :
         {std::pair(UserData::Diamond, GemGroup), {UserData::Coin, CoinGroup}, {UserData::Energy, EnergyGroup}}) {
        counters[resId] = {&Child(path), &Child(path).Child<Text>("Text")};
    }
    counters[UserData::Exp] = {&Child(LevelGroup)};
    experience = Child(LevelGroup).Attach<ExperienceProgress>();

    auto& shortcuts = BuyResourceManager::Instance();
    BindClick(
        "ButtonAdd",
        [&shortcuts] {
            bool onBoard = SceneFsm::Current() == StatusType::Game;
            shortcuts.TryShowBuyResource(UserData::Diamond, "", "", onBoard ? "diamond_game" : "diamond_main");
        },
        &Child(GemGroup));
    BindClick(
        "ButtonAdd",
        [&shortcuts] {
            bool onBoard = SceneFsm::Current() == StatusType::Game;
            shortcuts.TryShowBuyResource(UserData::Energy, onBoard ? "2" : "1", "", "diamond_lack_energy");
            GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LACK_ENERGY_POP, "handle");
            GuideSubSystem::Instance().FinishCurrent(GuideTargetType::AddEnergy);
        },
        &Child(EnergyGroup));
    BindClick(ShopButton, [] {
        if (StoreEntrance* store = StoreEntrance::Find()) store->Open("", BuyResourceManager::ShopPlace::Flash);
        GuideSubSystem::Instance().FinishCurrent(GuideTargetType::GoShopBtn);
    });
    // The tutorial points at the main bar, never at the one inside the shop.
    if (!GetNode().Parent()->GetInParents<UIWindow>()) {
        GuideSubSystem& guide = GuideSubSystem::Instance();
        guide.RegisterTarget(GuideTargetType::CoinRes, &Child(CoinGroup), {.topLayers = {&Child(CoinGroup)}});
        guide.RegisterTarget(GuideTargetType::AddEnergy, &Child(EnergyGroup).Child("ButtonAdd"),
                             {.topLayers = {&Child(EnergyGroup)}});
        guide.RegisterTarget(GuideTargetType::GoShopBtn, &Child(ShopButton));
    }

    WindowHooks::Instance().opened.Add({this, [this](std::string_view) { UpdateOrder(); }});
    WindowHooks::Instance().closed.Add({this, [this](std::string_view) { UpdateOrder(); }});
    EventEnum::UserDataUpdate.Listen({this, [this] { UpdateUI(); }});
    EventEnum::EnergyChanged.Listen({this, [this] { UpdateUI(); }});
    Every(this, "CurrencyRefresh", 0, 1, [this] {
        UpdateEnergyTime();
        UpdateButtons();
    });
}

void UICurrencyGroupController::UpdateUI(float seconds) {
    for (auto& [resId, counter] : counters) {
        int amount = CurrencyGroupManager::Instance().GetShown(resId);
        if (counter.text && (amount != counter.goal || seconds <= 0)) CountTo(resId, amount, seconds);
    }
    experience->Refresh();
    UpdateEnergyTime();
}

void UICurrencyGroupController::UpdateText(int resId, int subNum, int resNum, float time, Callback<> callBack) {
    if (resId == UserData::Exp) return experience->UpdateText(std::move(callBack));
    if (!counters.Find(resId)) return callBack();
    InitText(resId, ToWhole(double(resNum) - subNum));
    CountTo(resId, std::max(resNum, 0), time);
    if (callBack) Tween::Delayed(time, std::move(callBack));  // it runs even if another count takes over
}

void UICurrencyGroupController::InitText(int resId, int money) {
    Counter* counter = counters.Find(resId);
    if (!counter || !counter->text) return;
    counter->counting.Kill();
    Write(resId, counter->goal = std::max(money, 0));
}

int UICurrencyGroupController::NumberOf(int resId) const {
    const Counter* counter = counters.Find(resId);
    return counter ? counter->shown : 0;
}

void UICurrencyGroupController::CountTo(int resId, int amount, float seconds) {
    Counter& counter = *counters.Find(resId);
    counter.goal = amount;
    counter.counting.Kill();
    counter.counting = Tween::Int(counter.shown, amount, seconds,
                                  {this, [this, resId](int64_t now) { Write(resId, static_cast<int>(now)); }});
}

void UICurrencyGroupController::Write(int resId, int amount) {
    Counter& counter = *counters.Find(resId);
    counter.shown = amount;
    if (resId != UserData::Energy) return counter.text->SetText(Format("{0:N0}", amount));
    EnergyModel& energy = EnergyModel::Instance();
    if (energy.EnergyUnlimitedLeftShowTime() == 0)
        counter.text->SetText(Format("{0:N0}/{1:N0}", amount, energy.MaxEnergyNum()));
}

// Below the cap the time of the next refill hangs under the counter; unlimited energy shows its own time instead of
// a number.
void UICurrencyGroupController::UpdateEnergyTime() {
    EnergyModel& energy = EnergyModel::Instance();
    Node& group = Child(EnergyGroup);
    int64_t unlimited = energy.EnergyUnlimitedLeftShowTime();
    group.Child("Icon").SetActive(unlimited == 0);
    group.Child("Unlimited").SetActive(unlimited > 0);
    group.Child("TimeBG").SetActive(unlimited == 0 && !energy.IsEnergyFull());
    if (unlimited > 0)
        group.Child<Text>("Text").SetText(MinutesAndSeconds(unlimited));
    else {
        Write(UserData::Energy, counters[UserData::Energy].shown);
        group.Child<Text>("TimeBG/TimeText").SetText(MinutesAndSeconds(energy.LeftAutoAddEnergyTime()));
    }
}

void UICurrencyGroupController::UpdateButtons() {
    const StoreEntrance* store = StoreEntrance::Find();
    EnergyModel& energy = EnergyModel::Instance();
    bool isShopOpen = store && FunctionUnlock::IsOpen(FuncUnlockType::GameStore);
    bool leadsAway = hasShortcuts && areAddButtonsActive && !LiftedOrder();
    ShowAddButton(Child(CoinGroup), false);  // coins are earned, not bought
    ShowAddButton(Child(GemGroup), isShopOpen && leadsAway);
    ShowAddButton(Child(EnergyGroup),
                  EnergyEntrance::Find() && leadsAway && !energy.IsEnergyFull() && !energy.IsEnergyUnlimited());
    Child(ShopButton).SetActive(isShopOpen && leadsAway);
    Child(ShopButton).Child<RedDot>("Tips").SetOn(store && store->HasFreeThings());
}

void UICurrencyGroupController::HideShopButton() {
    hasShortcuts = false;
    UpdateButtons();
}

void UICurrencyGroupController::SetAddButtonsActive(bool active) {
    areAddButtonsActive = active;
    UpdateButtons();
}

const UICurrencyGroupController::Counter* UICurrencyGroupController::FindCounter(int resId) const {
    return counters.Find(resId == UserData::Infinity_Energy ? UserData::Energy : resId);
}

Node* UICurrencyGroupController::GetIconTransform(int resId) const {
    const Counter* counter = FindCounter(resId);
    return counter ? FindObj(resId == UserData::Infinity_Energy ? "Unlimited" : "Icon", counter->group.Get()) : nullptr;
}

Vec3 UICurrencyGroupController::GetResourcePosition(int resId) const {
    const Node* icon = GetIconTransform(resId);
    if (!icon) return {};
    const Node &groups = Child(AllGroups), &root = *groups.Parent();
    Vec3 slidAway = root.ToWorld(Vec3(groups.AnchoredPosition() - restingPlace)) - root.Position();
    return FlightTools::MiddleOf(icon) - slidAway;
}

void UICurrencyGroupController::PlayShakeAnim(int resId) {
    const Counter* counter = FindCounter(resId);
    if (Animator* animator = counter ? counter->group->Get<Animator>() : nullptr) animator->Play("shake");
}

void UICurrencyGroupController::SetCanvasSortOrder(int order) {
    liftedOrder = order;
    UpdateOrder();
}

void UICurrencyGroupController::RecoverCanvasSortOrder() {
    liftedOrder.reset();
    UpdateOrder();
}

std::shared_ptr<const void> UICurrencyGroupController::LiftAboveWindows() {
    std::shared_ptr<const void> held = lift.lock();
    if (!held)
        lift = held = {this, [bar = Ref(this)](const void*) {
                           if (bar) bar->UpdateOrder();
                       }};
    UpdateOrder();
    return held;
}

std::optional<int> UICurrencyGroupController::LiftedOrder() const {
    std::optional<int> order = liftedOrder;
    if (lift.expired()) return order;
    for (const UIWindow* window : UIManager::Instance().ShownWindows())
        if (window->LiesOverScreen()) order = std::max(order.value_or(0), window->GetCanvas()->Order() + 1);
    return order;
}

void UICurrencyGroupController::UpdateOrder() {
    GetCanvas()->SetOrder(LiftedOrder().value_or(orgSortOrder));
    UpdateButtons();
}

void UICurrencyGroupController::UpdateCanvasSortOrder() {
    orgSortOrder = GetCanvas()->Order();
    UpdateOrder();
}

void UICurrencyGroupController::SetMultiGroupCanvasSortOrder(const std::vector<int>& resIds, int order) {
    for (int resId : resIds)
        if (const Counter* counter = counters.Find(resId)) counter->group->Require<Canvas>()->SetOrder(order);
}

void UICurrencyGroupController::RecoverMultiGroupCanvasSortOrder(const std::vector<int>& resIds) {
    for (int resId : resIds) {
        const Counter* counter = counters.Find(resId);
        if (Canvas* own = counter ? counter->group->Get<Canvas>() : nullptr) own->RemoveNow();
    }
}

void UICurrencyGroupController::SetCoinCanvasSortOrder(int order) {
    SetMultiGroupCanvasSortOrder({UserData::Coin}, order);
}

void UICurrencyGroupController::RecoverCoinCanvasSortOrder() {
    RecoverMultiGroupCanvasSortOrder({UserData::Coin});
}

void UICurrencyGroupController::CheckLevelUp(Callback<> callFunc) {
    experience->CheckLevelUp(std::move(callFunc));
}

void UICurrencyGroupController::TriggerGuide() {
    experience->TriggerGuide();
}

}
