#pragma once
// Joins the windows, icons and tiles of a season, and opens those that come by themselves.
#include "events/kit/EventSetup.h"
#include "events/passes/BattlePassModel.h"

namespace Game {

void AddPassWindows(Feature& feature, EventSetup& event, BattlePassModel& season);

// Each returns whether it has opened its window.
namespace PassWindows {
bool ShowStart(BattlePassModel& season);
bool ShowEnd(BattlePassModel& season);
bool ShowNewDay(BattlePassModel& season);         // once after midnight, it also brings the new tasks
bool ShowFinishedTasks(BattlePassModel& season);  // if any wait
void OpenMain(BattlePassModel& season);           // or the start window, if the player has not met the season
}

}
