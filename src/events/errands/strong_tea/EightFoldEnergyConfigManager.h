#pragma once
#include "config/FeatureConfig.h"

namespace Config {

// Who in one group of players is offered the eightfold multiplier.
struct EightFoldEnergyConfig {
    Field<int> Id{"Id"};
    Field<int> NeedEnergy{"NeedEnergy"};  // that the player must hold
    Field<int> GroupId{"GroupId"};
    Field<int> NormalLevel{"NormalLevel"};
    Field<int> QuotaNumber{"QuotaNumber"};  // Who has paid more dollars than this needs only ChargeLevel.
    Field<int> ChargeLevel{"ChargeLevel"};
};

class EightFoldEnergyConfigManager : public FeatureConfig<EightFoldEnergyConfigManager> {
public:
    static constexpr const char* path = "Configs/EightFoldEnergy/eightfoldenergy";
    Table<EightFoldEnergyConfig> EightFoldEnergyConfigList{"eightfoldenergyconfig"};
};

}
