#include "sdk/asset/NetworkSubSystem.h"

#include "platform/core/Log.h"
#include "platform/time/Timers.h"
#include "sdk/api/APIManager.h"
#include "sdk/asset/VersionManager.h"

namespace Sdk {

void NetworkSubSystem::Init() {
    useNetwork = APIManager::Instance().HasNetwork();
    Platform::Log::Info("use network : {0}", useNetwork ? "True" : "False");
}

void NetworkSubSystem::Start() {
    if (useNetwork) return;
    VersionManager::Instance().StartOfflineMode();
    ProbeLater();
}

void NetworkSubSystem::ProbeLater() {
    constexpr double updateInterval = 3;  // seconds
    Platform::After(this, updateInterval, [this] {
        VersionManager& versions = VersionManager::Instance();
        if (versions.OfflineMode()) return ProbeLater();  // it looks for the network itself
        versions.LoadRemoteVersionFile(
            {this, [this](bool success) { success ? void(useNetwork = true) : ProbeLater(); }});
    });
}

}
