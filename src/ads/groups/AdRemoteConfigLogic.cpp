#include "ads/groups/AdRemoteConfigLogic.h"

#include "ads/groups/AdLocalConfigHandle.h"
#include "ads/groups/hub/ConfigHubManager.h"
#include "ads/groups/sheets/AdConfigManager.h"
#include "platform/core/Clock.h"
#include "platform/time/Timers.h"

namespace Game {

namespace {

constexpr int RequestTime = 60;
constexpr int LaterRequestIndex = 20;

}

void AdRemoteConfigLogic::Init() {
    requestIndex = 1;
    curRequestTime = Clock::RealTime();
    CancelAllEvery(this);
    Every(this, "InvokeFunction", RequestTime, RequestTime + 1, [this] { InvokeFunction(); });
}

void AdRemoteConfigLogic::InvokeFunction() {
    if (Clock::RealTime() - curRequestTime < RequestTime * requestIndex) return;
    curRequestTime = Clock::RealTime();
    requestIndex = LaterRequestIndex;
    AdConfigManager::Instance().InitServerConfig();
    AdLocalConfigHandle::Instance().InitServerConfig();
    Log::Debug("====================================================> 定时刷新分层");
    ConfigHubManager::Instance().UpdateRemoteConfig(/*onlyGroupConfig=*/true);
}

}
