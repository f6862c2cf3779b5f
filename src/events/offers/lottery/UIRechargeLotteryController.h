#pragma once
#include <vector>

#include "events/kit/views/EventWindow.h"
#include "events/offers/lottery/RechargeLotteryConfigManager.h"
#include "platform/time/Routine.h"

namespace Game {

class RechargeLotteryItem;

// Shows the twelve prizes around the barrel. Its one button buys a spin or starts it; a spin that is bought while the
// window is open starts by itself. The window cannot be closed during a spin.
class UIRechargeLotteryController : public EventWindow<> {
private:
    void PrivateAwake() override;
    void OnOpen() override;
    void OnFirstFrame() override;

    void RefreshView();
    void RefreshReward();
    void RefreshButton();
    void UpdateTime();

    void OnSkeletonButtonClicked();
    Routine SimulateSpin(const Config::RechargeLotteryReward* drawn);
    void ShowButton(bool isOn);

    std::vector<Ref<RechargeLotteryItem>> items;  // by slot number, less one
    const Config::RechargeLotteryRecharge* shownSpin = nullptr;
};

}
