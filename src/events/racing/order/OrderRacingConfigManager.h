#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"
#include "game/economy/ResData.h"

namespace Config {

struct OrderRacingGlobal {
    Field<int> Id{"Id"};
    Field<bool> OpenCycle{"OpenCycle"};  // the rounds of the second stage repeat without end
};

// One round. Its lists have an entry for each hop from stone to stone.
struct OrderRacingReward {
    static constexpr int FirstId = 1;  // Every run begins with this round, whatever the player's group.
    static constexpr int NormalStage = 1, CycleStage = 2;
    static constexpr int MostStages = 7;

    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<int> Order{"Order"};  // within its group and stage, from 1
    Field<int> Stage{"Stage"};
    Field<int> PlayerCount{"PlayerCount"};  // with the player
    Field<Ints> Collect{"Collect"};         // orders served since the round began
    Field<Ints> TimeLimit{"TimeLimit"};     // seconds
    // How many robots arrive: at least the first number, and fewer than the second.
    Field<Ints> RobotWinMin{"RobotWinMin"}, RobotWinMax{"RobotWinMax"};
    Field<Ints> RewardId{"RewardId"}, RewardNum{"RewardNum"};  // the first entry is the prize that all who arrive share

    int StageCount() const { return static_cast<int>(TimeLimit.size()); }
    Game::ResData Pool() const { return {RewardId[0], RewardNum[0]}; }
    Game::ResData ShownPool() const;            // as what it is worth to a player who has no use for the prize itself
    Game::ResData ShareWith(int robots) const;  // is rounded up
};

class OrderRacingConfigManager : public FeatureConfig<OrderRacingConfigManager> {
public:
    static constexpr const char* path = "Configs/OrderRacing/orderracing";
    Table<OrderRacingGlobal> OrderRacingGlobalList{"orderracingglobal"};
    Table<OrderRacingReward> OrderRacingRewardList{"orderracingreward"};

    void Check(Game::SheetCheck& check);
    const OrderRacingReward* FindRound(int id) const { return OrderRacingRewardList.Find(id); }
};

}
