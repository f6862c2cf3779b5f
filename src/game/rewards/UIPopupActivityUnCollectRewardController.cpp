#include "game/rewards/UIPopupActivityUnCollectRewardController.h"

#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/RewardRow.h"

namespace Game {

void UIPopupActivityUnCollectRewardController::PrivateAwake() {
    BindClick("Root/BgPopupBoand/Button", [this] { Collect(); });
}

void UIPopupActivityUnCollectRewardController::OnOpen() {
    debts.push_back(args);
    ResList all;
    for (const UncollectedRewards& debt : debts) all.insert(all.end(), debt.rewards.begin(), debt.rewards.end());
    Child<RewardRow>("Root/BgPopupBoand/Rewards/Content").Show(all);
}

bool UIPopupActivityUnCollectRewardController::OnBack() {
    Collect();
    return true;
}

void UIPopupActivityUnCollectRewardController::Collect() {
    for (UncollectedRewards& debt : std::exchange(debts, {})) {
        CommonRewardManager::Instance().PopCommonReward(debt.rewards, Grant::Now, debt.reason, std::move(debt.landed));
        debt.collected();
    }
    AnimCloseWindow();
}

}
