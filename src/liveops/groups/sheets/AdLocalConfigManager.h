#pragma once
#include "config/FeatureConfig.h"
#include "liveops/groups/sheets/AdLocalTables.h"

namespace Game {

// Holds the rule tables of the local ad groups. AdLocalConfigHandle loads and applies them.
class AdLocalConfigManager : public Config::FeatureConfig<AdLocalConfigManager> {
public:
    static constexpr const char* path = "configs/usergroup/adlocal";

    Config::Table<Ad::CampaignInto> CampaignIntoList{"campaigninto"};
    Config::Table<Ad::UserTypeInto> UserTypeIntoList{"usertypeinto"};
    Config::Table<Ad::UserTypeConfig> UserTypeConfigList{"usertypeconfig"};
    Config::Table<Ad::NewUserIntoPolling> NewUserIntoPollingList{"newuserintopolling"};
};

}
