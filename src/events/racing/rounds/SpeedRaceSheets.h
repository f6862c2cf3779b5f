#pragma once
// The ten sheets of a speed race. Each edition reads them under keys of its own; see BalloonRacingConfigManager.
#include <functional>
#include <string>
#include <vector>

#include "config/Table.h"
#include "events/kit/model/SheetCheck.h"
#include "events/kit/ranks/LeaderBoardSheets.h"
#include "events/kit/robots/RobotTimeline.h"
#include "events/kit/score/ScoreSheets.h"
#include "game/economy/ResData.h"

namespace Game {

// What the first places of a race win.
struct RacePrizes {
    Field<Config::Ints> RewardType1{"RewardType1"}, RewardNumber1{"RewardNumber1"};
    Field<Config::Ints> RewardType2{"RewardType2"}, RewardNumber2{"RewardNumber2"};
    Field<Config::Ints> RewardType3{"RewardType3"}, RewardNumber3{"RewardNumber3"};
    Field<int> RewardRank{"RewardRank"};  // how many places win

    ResList PrizeOf(int rank) const;  // Ranks count from 0. Only the first three have a prize.
};
template <class Race>
void CheckRaces(SheetCheck& check, Config::Table<Race>& races) {
    check.HasRows(races);
    check.AboveZero(races, &Race::Id, &Race::Collect, &RacePrizes::RewardRank);
    check.Rewards(races, &RacePrizes::RewardType1, &RacePrizes::RewardNumber1);
    check.Rewards(races, &RacePrizes::RewardType2, &RacePrizes::RewardNumber2);
    check.Rewards(races, &RacePrizes::RewardType3, &RacePrizes::RewardNumber3);
}

// One race. The races of the normal stage are run once, in their order; those of the cycle follow again and again.
struct SpeedRaceReward : RacePrizes {
    static constexpr int FirstId = 1, NormalStage = 1, CycleStage = 2;

    Field<int> Id{"Id"}, Order{"Order"};
    Field<int> Collect{"Collect"};  // the target
    Field<int> Stage{"Stage"};
};

// The robots of the race with the same id: for each seat, score groups and their weights.
struct SpeedRaceRobot {
    Field<int> Id{"Id"};
    Field<Config::Ints> AddRange1{"AddRange1"}, TimeRange1{"TimeRange1"};
    Field<Config::Ints> AddRange2{"AddRange2"}, TimeRange2{"TimeRange2"};
    Field<Config::Ints> AddRange3{"AddRange3"}, TimeRange3{"TimeRange3"};
    Field<Config::Ints> AddRange4{"AddRange4"}, TimeRange4{"TimeRange4"};

    RobotPlan PlanOf(int seat) const;  // from 1 to 4
    bool IsSound(const RobotScoreGroups& groups) const;
};
void CheckRobots(SheetCheck& check, const Config::Table<SpeedRaceRobot>& robots, const RobotScoreGroups& groups);

// No rule reads this sheet, but the server must send it.
struct SpeedRaceWinReward {
    Field<int> Id{"Id"}, Order{"Order"}, GroupId{"GroupId"}, Collect{"Collect"};
    Field<std::string> BoxIcon{"BoxIcon"};
    Field<Config::Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};
};

// The chest that every third win opens.
struct SpeedRaceTotalWinReward {
    static constexpr int Repeats = 2;

    Field<int> Id{"Id"}, Order{"Order"}, GroupId{"GroupId"};
    Field<int> Collect{"Collect"};  // is not read
    Field<Config::Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};
    Field<int> IsLoop{"IsLoop"};  // With Repeats, the row stays the current one.

    ResList Rewards() const { return ResData::FromLists(RewardId, RewardNum); }
};

struct SpeedRaceGlobal {
    Field<int> Id{"Id"};
    Field<bool> OpenRank{"OpenRank"};           // A leader board runs beside the races.
    Field<int> InRankMinCoin{"InRankMinCoin"};  // the score with which a player enters it
    Field<int> MaxPlayerCount{"MaxPlayerCount"};
};

struct SpeedRaceLeaderBoardGroup {
    Field<int> Id{"Id"}, LevelMin{"LevelMin"}, LevelMax{"LevelMax"};
};
using SpeedRaceLeaderBoardGroups = Config::Table<SpeedRaceLeaderBoardGroup>;
int GroupOfLevel(const SpeedRaceLeaderBoardGroups& groups, int level);  // the first group if none holds the level

class SpeedRaceSheets {
public:
    struct Keys {
        const char *reward, *order, *item, *robot, *score, *winReward, *totalWinReward, *global, *leaderBoardReward,
            *leaderBoardGroup;
    };

    Config::Table<SpeedRaceReward> RewardList;
    Config::Table<OrderPoints> OrderList;
    Config::Table<ItemPoints> ItemList;
    Config::Table<SpeedRaceRobot> RobotList;
    RobotScoreGroups ScoreList;
    Config::Table<SpeedRaceWinReward> WinRewardList;
    Config::Table<SpeedRaceTotalWinReward> TotalWinRewardList;
    Config::Table<SpeedRaceGlobal> GlobalList;
    Config::Table<LeaderBoardRewardRow> LeaderBoardRewardList;
    SpeedRaceLeaderBoardGroups LeaderBoardGroupList;

    void Check(SheetCheck& check);

    const SpeedRaceReward* RaceWithId(int id) const { return RewardList.Find(id); }
    const SpeedRaceReward* GetNextConfig(const SpeedRaceReward& config) const;  // the race after a win
    int IdOfRound(int round) const;  // stands in for a race that is missing, as in a RaceChain
    // Says how the robots of a race play.
    std::function<RobotPlan(int seat)> PlansOf(const SpeedRaceReward& race) const;
    // The chests of a group in their order.
    std::vector<const SpeedRaceTotalWinReward*> TotalWinRows(int groupId) const;

protected:
    explicit SpeedRaceSheets(const Keys& keys);

private:
    const SpeedRaceReward* FindRace(int stage, int order) const;
};

}
