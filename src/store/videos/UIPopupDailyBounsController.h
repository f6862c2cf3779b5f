#pragma once
#include "platform/time/Timers.h"
#include "store/videos/DailyBonusModel.h"
#include "ui/windows/Window.h"

namespace Game {

// One of the seven days. The last one shows a tip when it is tapped.
class DailyBonusItem : public Component {
public:
    void SetData(int day);
    void SetState(DailyBonusModel::BonusState state, int showDay);

    void OnCreate() override;

private:
    void ShowTip();

    int dayIndex = 0;
    TimerHandle hideTip;
};

// The seven days of the login cycle, with a button that claims today's.
class UIPopupDailyBounsController : public Window<> {
public:
    static bool CanShowUI();
    static UIPopupDailyBounsController* Open() { return UIManager::Open<UIPopupDailyBounsController>(); }

    void PrivateAwake() override;

private:
    void OnOpen() override;
    void Collect();

    int shownDay = 1;
    DailyBonusModel::BonusState shownState = DailyBonusModel::BonusState::NotCanClaim;
};

}
