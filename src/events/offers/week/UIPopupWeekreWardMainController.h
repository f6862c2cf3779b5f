#pragma once
#include <cstdint>
#include <vector>

#include "events/kit/views/EventWindow.h"
#include "events/offers/week/WeekreWardConfigManager.h"

namespace Game {

class WeekRewardItem;

// Shows the seven days, and sells the week or its renewal. Opening it claims every day that has come.
class UIPopupWeekreWardMainController : public EventWindow<> {
private:
    void PrivateAwake() override;
    void OnOpen() override;
    int64_t TimeLeft() const override;
    void OnTimeUp() override {}  // the event may still sell another week

    void PurchaseSuccess();
    void SetRewardsState();
    void SetBuyBtnState();
    void SetPrice();
    void UpdateBuyEndTime();
    void ShowDays();

    const Config::WeekRewardConfig* week = nullptr;  // whose prices the buttons show
    std::vector<Ref<WeekRewardItem>> rewardItems;
    bool wasOnSale = false;  // at the last refresh
};

}
