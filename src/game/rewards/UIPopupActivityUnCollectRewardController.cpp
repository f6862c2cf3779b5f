#include "game/rewards/UIPopupActivityUnCollectRewardController.h"

#include <utility>

#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/RewardRow.h"

namespace Game {

void UIPopupActivityUnCollectRewardController::PrivateAwake() {
    BindClick("Root/Button", [this] { Collect(); });
}

void UIPopupActivityUnCollectRewardController::OnOpen() {
    debts.push_back(args);
    Child("Root/Button").SetActive(true);
    ResList all;
    for (const UncollectedRewards& debt : debts) all.insert(all.end(), debt.rewards.begin(), debt.rewards.end());
    Child<RewardRow>("Root/Scroll View/Content").Show(all, {.info = PrizeInfo::Source});
}

bool UIPopupActivityUnCollectRewardController::OnBack() {
    Collect();
    return true;
}

void UIPopupActivityUnCollectRewardController::Collect() {
    Child("Root/Button").SetActive(false);
    for (const UncollectedRewards& debt : std::exchange(debts, {})) {
        ++popUpsLeft;
        auto landed = [window = Ref(this), callback = debt.landed] {
            if (window && window->IsWindowOpened())
                window->OnLanded(callback);
            else
                callback();
        };
        CommonRewardManager::Instance().PopCommonReward(debt.rewards, debt.grant, debt.reason, Unowned(landed));
        debt.collected();
    }
}

// The list stays until everything on it has landed.
void UIPopupActivityUnCollectRewardController::OnLanded(const Callback<>& callback) {
    if (--popUpsLeft > 0 || !debts.empty()) return callback();
    AnimCloseWindow(callback);
}

}
