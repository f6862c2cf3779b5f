#pragma once
#include <string>

#include "config/FeatureConfig.h"
#include "config/SheetRules.h"
#include "events/kit/packs/BadContents.h"

namespace Config {

struct StageRewards {
    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> RewardNum{"RewardNum"};
    Field<int> Stage{"Stage"};  // 1 to 4; 5 is what waits at the end
};

struct StageRewardTask1 {
    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<int> Stage{"Stage"};
    Field<std::string> ContentKey{"ContentKey"};  // {0} is the number, {1} the level of a card
    Field<std::string> TaskImage{"TaskImage"};
    Field<std::string> RewardImage{"RewardImage"};
    Field<int> Type{"Type"};  // of StageRewardModel::TaskEnum
    Field<int> Number{"Number"};
};

class StageRewardConfigManager : public FeatureConfig<StageRewardConfigManager> {
public:
    static constexpr const char* path = "Configs/StageReward/stagereward";
    static constexpr int StageCount = 4, FinalStage = 5;

    Table<StageRewards> StageRewardsList{"stagerewards"};
    Table<StageRewardTask1> StageRewardTaskList{"stagerewardtask"};  // must be there, but no rule reads it
    Table<StageRewardTask1> StageRewardTask1List{"stagerewardtask1"};

    bool DropBadRows() {
        auto isReward = [](const StageRewards& row) {
            return row.Stage >= 1 && row.Stage <= FinalStage && !row.RewardId.empty();
        };
        auto isTask = [](const StageRewardTask1& task) {
            return task.Number > 0 && task.Stage >= 1 && task.Stage <= StageCount;
        };
        Mend(StageRewardsList,
             [](StageRewards& row) { return Game::PackRows::DropBadContents(row.RewardId, row.RewardNum); });
        return StageRewardsList.Keep(isReward) && StageRewardTask1List.Keep(isTask);
    }
};

}
