#pragma once
// A passing notice that a line of the list is done. Lines that are done meanwhile are told one after another, and then
// it closes by itself.
#include <deque>
#include <optional>

#include "events/errands/harvest_list/CoinCollectConfigManager.h"
#include "events/kit/model/PaidPrize.h"
#include "ui/windows/Window.h"

namespace Game {

struct FinishedHarvestTask {
    Config::CoinCollectTaskConfig task;
    int oldValue = 0;  // the bar fills from here to the end
    std::optional<PaidPrize> prize;
};

class UICoinCollectTaskCompletedController : public Window<FinishedHarvestTask> {
public:
    // A change of scene cuts the notice short. The prizes are paid, and the counters must not wait for them any longer.
    void OnHide() override { untold.clear(); }

private:
    void OnOpen() override;
    Routine TellAll();

    std::deque<FinishedHarvestTask> untold;
    RoutineHandle telling;
};

}
