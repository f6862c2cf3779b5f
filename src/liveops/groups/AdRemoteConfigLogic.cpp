#include "liveops/groups/AdRemoteConfigLogic.h"

#include "liveops/groups/AdLocalConfigHandle.h"
#include "liveops/groups/hub/ConfigHubManager.h"
#include "liveops/groups/sheets/AdConfigManager.h"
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
