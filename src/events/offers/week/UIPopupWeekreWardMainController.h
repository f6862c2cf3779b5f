#pragma once
#include <cstdint>
#include <vector>

#include "events/kit/views/EventWindow.h"
#include "events/offers/week/WeekreWardConfigManager.h"

namespace Game {

class WeekRewardItem;

// Shows the seven days, and sells the week or its renewal. It claims every day that has come, also while it is open.
class UIPopupWeekreWardMainController : public EventWindow<> {
private:
    void PrivateAwake() override;
    void OnOpen() override;
    int64_t TimeLeft() const override;
    void OnTimeUp() override {}  // the event may still sell another week

    void ShowWeek();
    void SetRewardsState();
    void SetBuyBtnState();
    void SetPrice();
    void UpdateBuyEndTime();
    void ShowDays();

    const Config::WeekRewardConfig* week = nullptr;  // whose prices the buttons show
    std::vector<Ref<WeekRewardItem>> rewardItems;
    int shownSignDay = 0;
};

}
