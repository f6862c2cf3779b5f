#include "sdk/core/QualityManager.h"

#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/device/DeviceFacts.h"

namespace Sdk {

void QualityManager::MatchQuality() {
    const Platform::DeviceFacts& device = Platform::DeviceFacts::Get();
    bool isPhone = device.system.find("Android") != std::string::npos;
    auto isBelow = [](int64_t fact, int64_t least) { return fact != 0 && fact < least; };
    isWeak = isPhone && (isBelow(device.processorMhz, 1250) || isBelow(device.memoryMb, 1200));
    if (isWeak) Platform::Log::Warning("安卓选择低清模式");
    Platform::Assets::AllowLargeAtlases(!isWeak);
}

}
