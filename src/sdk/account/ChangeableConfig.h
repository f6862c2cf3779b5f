#pragma once
// Values that can be changed without a new build, and the group that the server tests the player in. The mobile
// services bring the values; without them everybody gets the defaults.
#include <string>
#include <vector>

#include "framework/Manager.h"
#include "platform/data/Field.h"
#include "platform/data/OrderedMap.h"

namespace Sdk {

// From which daily ad revenue on a player counts as one of the best tenth, fifth and so on, by country.
struct TaichiAC25Config {
    Platform::Field<std::string> app_name{"app_name"};
    Platform::Field<std::string> platform{"platform", "android"};
    Platform::Field<std::string> country{"country", "OTHERS"};
    Platform::Field<std::vector<float>> thresholds{"thresholds", {0.97f, 0.64f, 0.46f, 0.35f, 0.26f}};
};

class ChangeableConfig : public Framework::Manager<ChangeableConfig> {
public:
    // Values younger than twelve hours are good enough, unless asked for at once.
    void FetchData(bool immediately = false);

    bool hasNewRemoteData = false;  // values have come; who has looked at them all takes it back

    std::string GetRemoteStringValue(const std::string& key) const;  // else the default; empty when there is none
    std::string AddChangeableConfig(const std::string& key,
                                    const std::string& value);  // sets the default, gives the value that holds
    const TaichiAC25Config& GetTaichiAC25Config() const;

    // The group: as the game server said, else as the mobile services say.
    std::string GetGroups() const;
    void SetGroupId(const std::string& groupId);
    void ForgetGroups();
    bool IsTargetPlayer() const;       // has a group
    std::string GetGroupsAll() const;  // "3,120": every group the player was ever in

private:
    void OnFetched();

    std::string groupId;
    Platform::OrderedMap<std::string, std::string> defaults;
    Platform::OrderedMap<std::string, Platform::OrderedMap<std::string, TaichiAC25Config>>
        taichiConfigs;  // country, platform
};

}

extern template class Framework::Manager<Sdk::ChangeableConfig>;
