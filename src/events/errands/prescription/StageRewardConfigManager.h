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
    // What a task counts. Tasks of the same type share one count.
    enum class TaskEnum : int {
        OrderType = 1,
        MergeType,
        EnergyType,
        GoldType,     // coins earned
        StarType,     // wishing stars
        RabbitType,   // nothing counts it
        DiamondType,  // gems spent, and levels of a treasure hunt
        ChargeType,   // purchases
        CardLevel1Type = 101,
        CardLevel5Type = 105,
    };

    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<int> Stage{"Stage"};
    Field<std::string> ContentKey{"ContentKey"};  // {0} is the number, {1} the level of a card
    Field<std::string> TaskImage{"TaskImage"};
    Field<std::string> RewardImage{"RewardImage"};
    Field<int> Type{"Type"};
    Field<int> Number{"Number"};

    static bool IsTask(int type) {
        using enum TaskEnum;
        const auto task = static_cast<TaskEnum>(type);
        return (task >= OrderType && task <= ChargeType) || (task >= CardLevel1Type && task <= CardLevel5Type);
    }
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
        check.Each(StageRewardTask1List, &Task::Type, "what can be counted", Task::IsTask);
        check.Each(StageRewardTask1List, &Task::Stage, "a stage with tasks",
                   [](int stage) { return stage >= 1 && stage <= StageCount; });
    }
};

}
