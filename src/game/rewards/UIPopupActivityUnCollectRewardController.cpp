#include "game/rewards/UIPopupActivityUnCollectRewardController.h"

#include "game/rewards/Prize.h"

namespace Game {

void UIPopupActivityUnCollectRewardController::PrivateAwake() {
    GetItem("Root/BgPopupBoand/Rewards/Content/Item")->SetActive(false);
    BindClick("Root/BgPopupBoand/Button", [this](Node&) { Collect(); });
}

void UIPopupActivityUnCollectRewardController::Add(Debt debt) {
    const Node* item = GetItem("Root/BgPopupBoand/Rewards/Content/Item");
    for (const ResData& res : debt.rewards) {
        Node* copy = Node::Copy(*item, item->Parent());
        copy->SetActive(true);
        ShowPrize(*copy, res);
    }
    debts.push_back(std::move(debt));
}

bool UIPopupActivityUnCollectRewardController::OnBack() {
    Collect();
    return true;
}

void UIPopupActivityUnCollectRewardController::Collect() {
    for (Debt& debt : std::exchange(debts, {})) {
        CommonRewardManager::Instance().PopCommonReward(debt.rewards, true, debt.reason, std::move(debt.landed));
        if (debt.collected) debt.collected();
    }
    AnimCloseWindow();
}

}
