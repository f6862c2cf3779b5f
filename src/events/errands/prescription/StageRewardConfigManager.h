#pragma once
#include <string>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"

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

    void Check(Game::SheetCheck& check) {
        using Task = StageRewardTask1;
        check.HasRows(StageRewardsList, StageRewardTask1List);
        check.Each(StageRewardsList, &StageRewards::Stage, "a stage",
                   [](int stage) { return stage >= 1 && stage <= FinalStage; });
        check.Rising(StageRewardsList, &StageRewards::Stage, &StageRewards::GroupId);
        check.Rewards(StageRewardsList, &StageRewards::RewardId, &StageRewards::RewardNum);
        check.AboveZero(StageRewardTask1List, &Task::Id, &Task::Number);
        check.Each(StageRewardTask1List, &Task::Stage, "a stage with tasks",
                   [](int stage) { return stage >= 1 && stage <= StageCount; });
    }
};

}
