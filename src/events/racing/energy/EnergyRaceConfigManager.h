#pragma once
#include "config/FeatureConfig.h"
#include "events/racing/rounds/SpeedRaceSheets.h"

namespace Config {

struct EnergyRaceConfig {
    Field<int> Id{"Id"};
    Field<float> Coefficient{"Coefficient"};  // the score for each energy, without its fraction
};

// One level of a ladder. On an ordinary level everybody who goes up wins the first prize.
struct EnergyRaceReward : Game::RacePrizes {
    static constexpr int OrdinaryType = 1, PodiumType = 2;

    Field<int> Id{"Id"};
    Field<int> Order{"Order"};  // within its group, and the id of the robots' row
    Field<int> Group{"Group"};
    Field<int> Collect{"Collect"};  // the score that finishes the level
    Field<int> RewardType{"RewardType"};

    bool IsPodium() const { return RewardType == PodiumType; }
    Game::ResList PrizeAt(int rank) const { return PrizeOf(IsPodium() ? rank : 0); }  // Ranks count from 0.
};

class EnergyRaceConfigManager : public FeatureConfig<EnergyRaceConfigManager> {
public:
    static constexpr const char* path = "Configs/EnergyRace/energyrace";
    static constexpr int DefaultGroup = 0;
    Table<EnergyRaceConfig> EnergyRaceConfigList{"energyraceconfig"};
    Table<EnergyRaceReward> EnergyRaceRewardList{"energyracereward"};
    Table<Game::SpeedRaceRobot> EnergyRaceRobotList{"energyracerobot"};
    Game::RobotScoreGroups EnergyRaceScoreList{"energyracescore"};

    void Check(Game::SheetCheck& check);
    // The ladder of a group in its order.
    std::vector<const EnergyRaceReward*> LadderOf(int group) const;
    Game::RobotPlan PlanOf(const EnergyRaceReward& level, int seat) const;

private:
    bool IsWholeLadder(int group) const;
};

}
