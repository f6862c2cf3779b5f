#pragma once
#include <algorithm>
#include <array>
#include <string>

#include "config/FeatureConfig.h"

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

    bool IsSound() const {
        constexpr size_t mostRewards = 4;
        return !StageRewardsList.IsEmpty() && !StageRewardTask1List.IsEmpty() &&
               std::ranges::all_of(StageRewardsList,
                                   [](const StageRewards& row) {
                                       return row.Stage >= 1 && row.Stage <= FinalStage && !row.RewardId.empty() &&
                                              row.RewardId.size() <= mostRewards &&
                                              row.RewardId.size() == row.RewardNum.size();
                                   }) &&
               std::ranges::all_of(StageRewardTask1List, [this](const StageRewardTask1& task) {
                   return task.Number > 0 && HasTaskInEachStage(task.GroupId);
               });
    }

private:
    bool HasTaskInEachStage(int group) const {
        std::array<bool, FinalStage> found{};
        for (const StageRewardTask1& task : StageRewardTask1List) {
            if (task.Stage < 1 || task.Stage > StageCount) return false;
            if (task.GroupId == group) found[static_cast<size_t>(task.Stage)] = true;
        }
        return std::all_of(found.begin() + 1, found.end(), [](bool isThere) { return isThere; });
    }
};

}
