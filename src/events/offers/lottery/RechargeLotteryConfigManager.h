#pragma once
#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"

namespace Config {

struct RechargeLotteryGlobal {
    Field<int> Id{"Id"};
    Field<bool> OpenCycle{"OpenCycle"};  // the next wheel follows a finished one; only the first row counts
};

// The wheels of one group of players. Both lists have an entry for each wheel.
struct RechargeLotteryGroup {
    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<Ints> RewardGroupId{"RewardGroupId"};
    Field<Ints> RechargeGroupId{"RechargeGroupId"};
};

// One spin of a wheel. The rows of a group are used in the order of the sheet.
struct RechargeLotteryRecharge {
    static constexpr int Free = 0, Paid = 1;

    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<int> Order{"Order"};  // is not read
    Field<int> RechargeType{"RechargeType"};
    Field<int> RechargeId{"RechargeId"};  // the shop row of a paid spin
    Field<Ints> RewardId{"RewardId"};     // the rows of RechargeLotteryReward that it can win
    Field<Ints> Weight{"Weight"};
};

// One slot of a wheel.
struct RechargeLotteryReward {
    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<int> Order{"Order"};  // its number, from 1
    Field<Ints> RewardId{"RewardId"};
    Field<Ints> RewardNum{"RewardNum"};
};

class RechargeLotteryConfigManager : public FeatureConfig<RechargeLotteryConfigManager> {
public:
    static constexpr const char* path = "Configs/RechargeLottery/rechargelottery";
    static constexpr int Slots = 12;

    Table<RechargeLotteryGlobal> RechargeLotteryGlobalList{"rechargelotteryglobal"};
    Table<RechargeLotteryGroup> RechargeLotteryGroupList{"rechargelotterygroup"};
    Table<RechargeLotteryReward> RechargeLotteryRewardList{"rechargelotteryreward"};
    Table<RechargeLotteryRecharge> RechargeLotteryRechargeList{"rechargelotteryrecharge"};

    void Check(Game::SheetCheck& check);

private:
    bool IsWheel(int rewardGroupId, int rechargeGroupId) const;
};

}
