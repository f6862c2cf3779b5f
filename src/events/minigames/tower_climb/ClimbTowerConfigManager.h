#pragma once
// Up the Mill: what lies behind the shutters of each level, the prizes of the top, and the price of the paid climb.
// Each player belongs to a group, and a group without rows gets those of the first one.
#include <vector>

#include "config/FeatureConfig.h"
#include "events/kit/model/SheetCheck.h"

namespace Config {

struct ClimbTowerSetting {
    Field<int> Id{"Id"};
    Field<int> PlayLevel{"PlayLevel"};     // the group
    Field<Ints> RewardItem{"RewardItem"};  // of the four lists, only the first entry counts
    Field<Ints> RewardNum{"RewardNum"};
    Field<Ints> PayRewardItem{"PayRewardItem"};
    Field<Ints> PayRewardNum{"PayRewardNum"};
    Field<int> FirstPayShopId{"FirstPayShopId"};
    Field<int> PayShopId{"PayShopId"};
    Field<int> FirstPayDiamond{"FirstPayDiamond"};  // for the first paid climb ever
    Field<int> PayDiamond{"PayDiamond"};
};

// One level. The ids of a climb rise by one.
struct ClimbTowerReward {
    Field<int> Id{"Id"};
    Field<bool> IsPay{"IsPay"};
    Field<int> PayLevel{"PayLevel"};       // the group
    Field<Ints> RewardItem{"RewardItem"};  // a negative id is the trap
    Field<Ints> RewardNum{"RewardNum"};
    Field<Ints> Weight{"Weight"};
    Field<int> RebornPrice{"RebornPrice"};  // gems; 0 is a video
};

class ClimbTowerConfigManager : public FeatureConfig<ClimbTowerConfigManager> {
public:
    static constexpr const char* path = "Configs/ClimbTower/climbtower";
    using Levels = std::vector<const ClimbTowerReward*>;

    Table<ClimbTowerSetting> ClimbTowerSettingList{"climbtowersetting"};
    Table<ClimbTowerReward> ClimbTowerRewardList{"climbtowerreward"};

    const ClimbTowerSetting& GetSettingConfig(int group) const;
    Levels GetRewardConfig(int group, bool isPay) const;
    void Check(Game::SheetCheck& check);
};

}
