#pragma once
#include "events/errands/harvest_list/CoinCollectConfigManager.h"
#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

class PaidPrize;

// A line of the list: in its window, or in the notice that the line is done.
class CoinCollectTaskItem : public Component {
public:
    void Init(const Config::CoinCollectTaskConfig& config);
    void RefreshView();
    Routine PerformCompletedTask(int oldValue, const PaidPrize& prize);  // fills the bar and lets the prize fly

private:
    void ShowProgress(float count);

    Config::CoinCollectTaskConfig task;  // a copy, since another run may bring other sheets
};

}
