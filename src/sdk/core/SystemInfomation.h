#pragma once
#include <string>

#include "framework/Singleton.h"
#include "platform/core/Log.h"
#include "sdk/core/Utils.h"

namespace Sdk {

// Asks for the advertising id once, at start-up, and keeps it.
class SystemInfomation : public Framework::Singleton<SystemInfomation> {
public:
    static void OnRuntimeLoad() {
        Platform::Log::Info("Start Runtimeload SystemInfomation");
        Utils::GetADIDByPlatformAsync({&Instance(), &SystemInfomation::RequestADIDCallback});
    }
    static const std::string& GetADID() { return Instance().adid; }  // empty until it has arrived

private:
    void RequestADIDCallback(const std::string& id, bool success, const std::string&) {
        if (!success) return;
        Platform::Log::Info(" SystemInfomation completed , and trigger the event, adid = {0}", id);
        adid = id;
    }

    std::string adid;
};

}
