#include "ads/offers/UIPopupTipRewardMainController.h"

#include <algorithm>

#include "ads/buttons/UIAdRewardButton.h"
#include "ads/offers/TipRewardModule.h"
#include "ads/rules/AdSubSystem.h"
#include "game/orders/strip/CustomerPortrait.h"
#include "game/rewards/Prize.h"
#include "game/rewards/RewardRow.h"
#include "platform/time/Timers.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

void UIPopupTipRewardMainController::PrivateAwake() {
    TipRewardModule::Instance().ResetCoolTime();
    UIAdRewardButton::Create(Child("Root/Button"), {.placement = ADConstDefine::R_TIPS_REWARD,
                                                    .style = UIAdRewardButton::ButtonStyle::Disable,
                                                    .done = {this, &UIPopupTipRewardMainController::OnVideoEnd},
                                                    .paysBonus = true});
}

void UIPopupTipRewardMainController::OnOpen() {
    ShowRewards();
    Every(this, "DropEndedTokens", 0, 1, [this] { DropEndedTokens(); });
    if (!portrait) portrait = CustomerPortrait::Spawn(args.headId, Child("Root/BG/Person/PortraitSkeleton"));
}

void UIPopupTipRewardMainController::ShowRewards() {
    const ResData* main = TipRewardModule::MainReward(args.tip);
    Child("Root/Reward/Item").SetActive(main);
    if (main) ShowPrize(Child("Root/Reward/Item"), *main);
    ResList extra = args.tip;
    for (ResData& reward : extra)
        if (TipRewardModule::IsMainKind(reward)) reward = *main;
    Child<RewardRow>("Root/Reward/RewardGroup").Show(extra);
}

// An event that has ended takes no more tokens, so the window must not promise them.
void UIPopupTipRewardMainController::DropEndedTokens() {
    if (!args.tokens || IsClosing()) return;
    const ResList running = args.tokens();
    const size_t dropped = std::erase_if(args.tip, [&](const ResData& reward) {
        return !TipRewardModule::IsMainKind(reward) && std::ranges::count(running, reward.id, &ResData::id) == 0;
    });
    if (dropped > 0) ShowRewards();
}

void UIPopupTipRewardMainController::OnVideoEnd(bool watched) {
    DropEndedTokens();
    if (!watched) return;
    AnimCloseWindow();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_R_TIP_REWARD_POP);
    TipRewardModule::PayForVideo(args.tip);
}

// The segment may have changed since the window opened. If it has no tips any more, the window just closes.
void UIPopupTipRewardMainController::OnCloseClicked() {
    AnimCloseWindow();
    const auto mode = TipRewardModule::CurrentMode();
    if (mode == TipRewardModule::Mode::Free) TipRewardModule::PayMainReward(args.tip);
    if (mode != TipRewardModule::Mode::Interstitial) return;
    auto onEnd = [tip = args.tip](bool shown) {
        if (!shown) return;
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_I_TIP_REWARD_POP);
        TipRewardModule::PayMainReward(tip);
    };
    AdSubSystem::Instance().PlayInterstital(ADConstDefine::I_TIPS_REWARD, Unowned(onEnd));
}

void UIPopupTipRewardMainController::OnCloseWindow(bool) {
    CustomerPortrait::DeSpawn(args.headId, portrait.Get());
    portrait = nullptr;
}

}
