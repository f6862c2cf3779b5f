#pragma once
#include <map>
#include <string>
#include <vector>

#include "framework/Manager.h"
#include "platform/core/Callback.h"

namespace Protocol {
class CGetSegmentationConfig;
class SGetSegmentationConfig;
}

namespace Sdk {

// Configurations that depend on the player's segment. The caller gets the answer first; then the group of each
// configuration goes into the save.
class UserGroupConfigManager : public Framework::Manager<UserGroupConfigManager> {
public:
    using Result = Platform::Callback<const Protocol::SGetSegmentationConfig*>;  // none when it failed

    void Request(const std::vector<std::string>& configNames, Result result, bool onlyGroupConfig = false);
    // Names with the group that the client knows; with nothing to ask for, nothing happens.
    void Request(const std::map<std::string, uint32_t>& configs, Result result, bool onlyGroupConfig = false);

private:
    void Send(const Protocol::CGetSegmentationConfig& request, Result result, bool takeCampaign);
};

}
