#include "sdk/account/UserGroupConfigManager.h"

#include "framework/Presence.h"
#include "platform/core/Log.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/remote_config.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/api/BIManager.h"
#include "sdk/storage/records/Common.h"

namespace Sdk {

using Protocol::CGetSegmentationConfig;
using Protocol::SGetSegmentationConfig;

void UserGroupConfigManager::Request(const std::vector<std::string>& configNames, Result result, bool onlyGroupConfig) {
    CGetSegmentationConfig request;
    request.mutable_config_key()->Assign(configNames.begin(), configNames.end());
    request.set_only_group_config(onlyGroupConfig);
    Send(request, result, true);
}

void UserGroupConfigManager::Request(const std::map<std::string, uint32_t>& configs, Result result,
                                     bool onlyGroupConfig) {
    if (configs.empty()) return;
    CGetSegmentationConfig request;
    for (const auto& [name, group] : configs) {
        request.add_config_key(name);
        (*request.mutable_config_group_id())[name] = group;
    }
    request.set_only_group_config(onlyGroupConfig);
    Send(request, result, false);
}

void UserGroupConfigManager::Send(const CGetSegmentationConfig& request, Result result, bool takeCampaign) {
    const Platform::LifeRef player = Framework::Presence::Owner();  // the groups are no one else's
    APIManager::Instance().Send<CGetSegmentationConfig, SGetSegmentationConfig>(
        request, Platform::Unowned([=](const SGetSegmentationConfig& response) {
            if (!player.IsAlive()) return result(nullptr);
            result(&response);
            auto& common = SavedCommon();
            if (takeCampaign) common.campaignTypeCode = response.campaign_type_code();
            for (const auto& [name, group] : response.group_id_data()) {
                common.remoteGroupIdDatas.Set(name, group);
                BIManager::Instance().SendCommonGameEvent(Protocol::COMMON_GAME_EVENT_TYPE_USER_GROUP_CONFIG_SUCCESS,
                                                          {name, std::to_string(group)});
            }
        }),
        Platform::Unowned([=](Protocol::ErrorCode, const std::string& message, const auto*) {
            BIManager::Instance().SendCommonGameEvent(Protocol::COMMON_GAME_EVENT_TYPE_USER_GROUP_CONFIG_FAILURE,
                                                      {message});
            Platform::Log::Warning("### SGetSegmentationConfig response Error ###{0}", message);
            result(nullptr);
        }));
}

}
