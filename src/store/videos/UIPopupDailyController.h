#pragma once
#include "game/economy/ResData.h"
#include "ui/windows/Window.h"

namespace Game {

// A present once a local day, for a video or for nothing. Declining takes two taps: the first only disappoints the
// giver. No pop-up list offers it at present.
class UIPopupDailyController : public Window<> {
public:
    static bool CanShowUI();  // opens it if it is due, which uses up the day
    static void ShowUI() { UIManager::Open<UIPopupDailyController>(); }

    void PrivateAwake() override;
    void OnCloseClicked() override { ClickUIMask(); }
    void ClickUIMask() override;

private:
    void ShowReward();
    void Watch();
    void TakeFree();

    ResList freeReward;
    bool isChangePerson = false;
};

}
