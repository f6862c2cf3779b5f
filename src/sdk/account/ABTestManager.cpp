#include "sdk/account/ABTestManager.h"

#include "platform/core/Log.h"
#include "platform/data/Preferences.h"
#include "protocol/abtest_api.pb.h"
#include "protocol/error_code.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Common.h"

namespace Sdk {

constexpr auto prefix = "ABTEST_";

void ABTestManager::Init() {
    *isWaiting = true;
    nextTry.Cancel();                                               // each login that fails asks, too
    const Platform::Object* player = Framework::Presence::Owner();  // the groups are no one else's
    APIManager::Instance().Send<Protocol::CGetABTestConfig, Protocol::SGetABTestConfig>(
        {},
        {player,
         [this](const Protocol::SGetABTestConfig& response) {
             auto& groups = SavedCommon().abtests;
             for (const auto& [test, data] : response.abtest_config()) {
                 groups.Set(test, data.group());
                 if (data.payload().empty())
                     Platform::Preferences::Delete(prefix + test);
                 else
                     Utils::SaveToLocal(prefix + test, data.payload());
             }
             *isWaiting = false;
             *hasAnswer = true;
             EventManager::Trigger(ABTestRequestFinishEvent{.success = true});
         }},
        {player, [this, player](Protocol::ErrorCode error, const std::string& message, const auto*) {
             constexpr double pause = 0.5;  // seconds
             // While logins fail, there is nobody to ask for, and this may go on for long.
             if (error != Protocol::TOKEN_EXPIRE_ERROR)
                 Platform::Log::Warning("### GetABTestConfigRequest response Error ###{0}", message);
             *isWaiting = !Framework::Presence::IsThere() && APIManager::Instance().HasNetwork();
             nextTry.Cancel();
             if (*isWaiting) nextTry = Platform::After(player, pause, [this] { Init(); });
             EventManager::Trigger(ABTestRequestFinishEvent{.success = false});
         }});
}

void ABTestManager::Forget() {
    Platform::Preferences::DeleteAll(prefix);
}

std::string ABTestManager::GetConfig(const std::string& key) const {
    return Utils::ReadFromLocal(prefix + key);
}

}

template class Framework::Manager<Sdk::ABTestManager>;
