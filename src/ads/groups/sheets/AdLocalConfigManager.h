#pragma once
#include "ads/groups/sheets/AdLocalTables.h"
#include "config/FeatureConfig.h"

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
