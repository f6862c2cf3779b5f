#pragma once
#include "game/economy/ResData.h"
#include "game/rewards/CommonRewardManager.h"
#include "ui/windows/UIWindow.h"

namespace Game {

// Lists what events that have ended still owe the player. CommonRewardManager opens it; opened again, it shows both.
class UIPopupActivityUnCollectRewardController : public UIWindowController {
public:
    struct Debt {
        ResList rewards;
        ItemChangeReasonArgs reason;
        CommonRewardManager::Call landed, collected;
    };
    void Add(Debt debt);

    void PrivateAwake() override;
    bool OnBack() override;

private:
    void Collect();
    std::vector<Debt> debts;
};

}
