#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/robots/RobotTimeline.h"

namespace Config {

struct SoloRacingGlobal {
    Field<int> Id{"Id"};
    Field<bool> OpenCycle{"OpenCycle"};  // the races of the second stage repeat without end
};

// One race.
struct SoloRacingReward {
    static constexpr int FirstId = 1;  // Every run begins with this race, whatever the player's group.
    static constexpr int NormalStage = 1, CycleStage = 2;

    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<int> Order{"Order"};  // within its group and stage, from 1
    Field<int> Stage{"Stage"};
    Field<int> Collect{"Collect"};  // the score that wins
    Field<Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};
    Field<Ints> RobotLevel{"RobotLevel"}, RobotNum{"RobotNum"};  // the robot row for players above each level
    Field<int> CollectType{"CollectType"}, TargetType{"TargetType"}, RobotId{"RobotId"};  // unused
};

// How all four robots of a race play.
struct SoloRacingRobot {
    Field<int> Id{"Id"};
    Field<Ints> AddRange{"AddRange"};    // ids of score groups
    Field<Ints> TimeRange{"TimeRange"};  // their odds
};

using SoloRacingScore = Game::RobotScoreGroup;

class SoloRacingConfigManager : public FeatureConfig<SoloRacingConfigManager> {
public:
    static constexpr const char* path = "Configs/SoloRacing/soloracing";
    Table<SoloRacingGlobal> SoloRacingGlobalList{"soloracingglobal"};
    Table<SoloRacingReward> SoloRacingRewardList{"soloracingreward"};
    Table<SoloRacingRobot> SoloRacingRobotList{"soloracingrobot"};
    Table<SoloRacingScore> SoloRacingScoreList{"soloracingscore"};

    void Check(Game::SheetCheck& check);
    const SoloRacingReward* FindRace(int id) const { return SoloRacingRewardList.Find(id); }
    Game::RobotPlan PlanOfRobots(const SoloRacingReward& race, int playerLevel) const;
};

}
