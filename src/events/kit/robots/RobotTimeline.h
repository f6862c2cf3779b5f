#pragma once
// A robot's whole race is drawn when the player joins: a list of server times, each with the score reached by then.
// The robot plays in bursts. Each burst belongs to a score group, which says how many steps it has, what a step gains
// and how long the robot pauses before it.
#include <cstdint>

#include "config/Table.h"
#include "framework/Game.h"

namespace Sdk {
class StorageRacer;
}

namespace Game {

// A row of a race's score sheet. Both ranges include their first number and exclude their second.
struct RobotScoreGroup {
    Field<int> Id{"Id"};
    Field<Config::Ints> AddRange{"AddRange"};                              // what one step gains
    Field<Config::Ints> TimeRange{"TimeRange"};                            // the seconds before a step
    Field<Config::Ints> CoutRange{"CoutRange"}, CoutWeight{"CoutWeight"};  // the steps of a burst, and their odds
};
using RobotScoreGroups = Config::Table<RobotScoreGroup>;

// The score groups that one robot may use, and their odds. The opening burst always uses the first.
struct RobotPlan {
    Config::Ints groupIds, weights;
};

namespace RobotTimeline {

// For a sheet's check: every group of the plan exists and is well formed, and the robot can keep gaining.
bool IsSound(const RobotPlan& plan, const RobotScoreGroups& groups);

// Lets the robot's timeline go on until it reaches the target: from its end, or from `beginTime` if that is later.
// Steps at the same time become one entry. A plan that is not sound is logged and leaves the robot standing.
void CalRobotScoreChange(int64_t beginTime, int targetScore, StorageRacer& robot, const RobotPlan& plan,
                         const RobotScoreGroups& groups);

// Brings the robot to the score of its latest entry that is due. Returns whether it has gained.
bool Replay(StorageRacer& robot, uint64_t now);

}

}
