#include "home/popups/WelcomeWindows.h"

#include <algorithm>
#include <cmath>

#include "config/global/GlobalConfigManager.h"
#include "framework/SceneHooks.h"
#include "game/economy/UserData.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/input/Input.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"

namespace Game {
namespace {

constexpr auto WelcomeRewards = "Root/ContentGroup/RewardGroup";

uint64_t CentsSpent() {
    return SavedCommon().revenueUSDCents;
}

int ExtraDiamond() {
    auto number = [](std::string_view key) {
        return static_cast<float>(Config::GlobalConfigManager::GetNumValue(key));
    };
    float gems = std::ceil(static_cast<float>(CentsSpent()) / 100 * number("adaptDiamondValue"));
    return static_cast<int>(std::min(gems, number("adaptDiamondLimitMax")));
}

}

// --- Welcome back ----------------------------------------------------------------------------------------------------

bool UIPopupWelcomeBackController::CanShow() {
    if (CentsSpent() == 0) SavedHome().getAdaptReward = true;
    if (SavedHome().getAdaptReward) return false;
    const int gems = ExtraDiamond();
    UIManager::Open<UIPopupWelcomeBackController>({gems > 0 ? ResList{{UserData::Diamond, gems}} : ResList()});
    return true;
}

void UIPopupWelcomeBackController::PrivateAwake() {
    BindClick("Root/PlayButton", [this] { Confirm(); });
}

void UIPopupWelcomeBackController::OnOpen() {
    Child<RewardRow>(WelcomeRewards).Show(args.gift);
}

void UIPopupWelcomeBackController::Confirm() {
    SavedHome().getAdaptReward = true;
    UserData::Instance().AddRes(args.gift, {Protocol::ITEM_CHANGE_REASON_RECALL_REWARD});

    std::vector<RewardData> slots = Child<RewardRow>(WelcomeRewards).Slots();
    CloseNow();

    FlyObjectManager& flights = FlyObjectManager::Instance();
    auto greet = [lock = InputLock(&flights, "the welcome-back gems fly")] {
        InputLock(lock).Release();
        UIManager::Open<UIPopupWelcomeController>();
    };
    if (slots.empty()) return greet();
    for (const RewardData& slot : slots)
        flights.FlyCurrency(CurrencyGroupManager::Instance().GetCurrencyUseController(), {slot.type, slot.num},
                            slot.node->Position(), payoutFlight,
                            &slot == &slots.back() ? Callback<>(&flights, greet) : Callback<>());
}

// --- Welcome ---------------------------------------------------------------------------------------------------------

void UIPopupWelcomeController::PrivateAwake() {
    isPlayDefaultAudio = false;
    BindClick("Root/PlayButton", [this] { Dismiss(); });
    AudioManager::PlaySound(SoundId::SurpriseWindow);
}

void UIPopupWelcomeController::OnOpen() {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEW_FTUE_1);
}

void UIPopupWelcomeController::ClickUIMask() {
    if (canClickMask) Dismiss();
}

bool UIPopupWelcomeController::OnBack() {
    Dismiss();
    return true;
}

void UIPopupWelcomeController::Dismiss() {
    CloseNow();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEW_FTUE_2);
    SceneHooks::Instance().homeGuideDue.Raise();
}

void UIPopupWelcomeController::OnCloseWindow(bool /*destroy*/) {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FTUE_3);
}

}
