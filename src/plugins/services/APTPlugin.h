#pragma once
#include <stdexcept>
#include <string>
#include <utility>

#include "platform/core/Log.h"
#include "platform/device/services/PerformanceTuner.h"
#include "plugins/IServiceProvider.h"

namespace Bridgekit {

// Starts the store's performance tuner, once.
class APTPlugin : public IServiceProvider {
public:
    void Initialize() {
        if (std::exchange(isInitialized, true)) return;
        const bool isOk = tuner->Start() == Platform::PerformanceTuner::Code::Ok;
        Platform::Log::Info("[APTPlugin] Android Performance Tuner started with code: {0}",
                            isOk ? "Ok" : "PlatformNotSupported");
        tuner->onUploaded.Add([](const std::string& request) {
            Platform::Log::Info("[APTPlugin] Telemetry uploaded with request name: {0}", request);
        });
    }
    void DisposePlugin(const std::string&) override { throw std::logic_error("the tuner cannot be disposed"); }
    Platform::PerformanceTuner& Tuner() const { return *tuner; }

private:
    Platform::Ref<Platform::PerformanceTuner> tuner = &Platform::PerformanceTuner::Get();
    bool isInitialized = false;
};

}
