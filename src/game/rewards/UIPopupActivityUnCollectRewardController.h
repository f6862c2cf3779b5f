#pragma once
#include <string>
#include <vector>

#include "game/economy/ResData.h"
#include "game/rewards/CommonRewardManager.h"
#include "services/analytics/ItemChangeReasonArgs.h"
#include "ui/windows/Window.h"

namespace Game {

struct UncollectedRewards {
    ResList rewards;
    ItemChangeReasonArgs reason;
    Callback<> landed, collected;
    Grant grant = Grant::Now;   // when the player collects
    std::string event = "";     // its title
    bool isOfLastTime = false;  // the event may have begun anew
};

// Lists what events that have ended still owe the player. CommonRewardManager opens it; each opening adds to the list.
class UIPopupActivityUnCollectRewardController : public Window<UncollectedRewards> {
public:
    void PrivateAwake() override;
    void ClickUIMask() override {}
    bool OnBack() override;

private:
    void OnOpen() override;
    void Collect();
    void CentreFewPrizes();

    std::vector<UncollectedRewards> debts;
};

}
