#pragma once
#include <string>

#include "platform/device/services/DeviceService.h"

namespace Platform {

// The store's performance tuner. It measures nothing on the desktop, and reports an upload every ten minutes.
class PerformanceTuner : public DeviceService<PerformanceTuner> {
public:
    static constexpr const char* name = "tuner";

    enum class Code { Ok, PlatformNotSupported };
    Code Start() {
        Note("start");
        if (!Connect()) return Code::PlatformNotSupported;
        PlanUpload();
        return Code::Ok;
    }
    CallbackList<const std::string& /*requestName*/> onUploaded;

private:
    void PlanUpload() {
        constexpr double uploadSeconds = 600;
        auto upload = [this] {
            onUploaded.Raise("frame-times");
            PlanUpload();
        };
        Later(upload, uploadSeconds);
    }
};

}
