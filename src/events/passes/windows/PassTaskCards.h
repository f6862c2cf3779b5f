#pragma once
// The cards of the tasks at the foot of the main window: those of the day, the challenge, and the task that repeats.
#include <vector>

#include "events/passes/BattlePassModel.h"
#include "events/passes/windows/BattlePassTaskView.h"

namespace Game {

class PassTaskCards {
public:
    // Done and seen tasks go away. The challenges open when all others have gone.
    void Show(Node& strip, BattlePassModel& season);
    void UpdateActivityTime() const;

private:
    void ShowDailyTasks(Node& strip, BattlePassModel& season);
    BattlePassTaskView& Add(Node& row, const StorageBattlePassTaskInfo& task, BattlePassModel& season);

    std::vector<BattlePassTaskView> cards;
};

}
