#pragma once
#include <vector>

#include "events/errands/prescription/StageRewardModel.h"
#include "events/kit/views/EventWindow.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/time/Routine.h"

namespace Game {

// The chart: a bottle for each day, the soup, and the list of the day whose tab is on. Each tick flies to a mark below
// its day's bottle. The last one opens the bottle, whose content has been paid by then.
class UIPopupStagerewardsController : public EventWindow<> {
    using TaskRow = StageRewardModel::TaskRow;
    struct Prize {
        ResList rewards;
        CurrencyGroupManager::Expected expected;
    };

    void PrivateAwake() override;
    void OnOpen() override;

    // --- The list
    void ShowStage(int stage);
    void ShowPrizes(float spareRoom);
    void FillTask(const TaskRow& task, Node& row);
    void TickOff(const TaskRow& task, Node& row);

    // --- The bottles and the soup
    Node& Bottle(int stage) const;
    void ShowBottle(int stage);
    void ShowSoup();
    void ShowContent(int stage, const Node& box) const;
    Routine OpenBottle(int stage, Prize content, Prize soup, Busy busy);

    StageRewardModel& Model() const { return Owner<StageRewardModel>(); }
    std::vector<const TaskRow*> tasks;
    int shownStage = 1;
};

}
