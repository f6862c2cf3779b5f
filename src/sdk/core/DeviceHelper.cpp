#include "sdk/core/DeviceHelper.h"

#include "platform/core/Format.h"
#include "platform/device/DeviceFacts.h"
#include "platform/scene/Screen.h"
#include "protocol/Names.h"
#include "protocol/common.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"

namespace Sdk {

using Platform::DeviceFacts;

const std::string& DeviceHelper::GetDeviceId() {
    auto& saved = StorageManager::GetStorage<StorageCommon>().deviceId;
    if (saved.empty()) saved = DeviceFacts::Get().id;
    return saved;
}

Protocol::Platform DeviceHelper::GetPlatform() {
    return Protocol::PLATFORM_GOOGLE;
}

std::string DeviceHelper::GetUserAgent() {
    const DeviceFacts& facts = DeviceFacts::Get();
    return Platform::Format("{0}/{1}/{2}", facts.productName, Protocol::NameOf(GetPlatform()), facts.versionName);
}

std::string DeviceHelper::GetResolution() {
    return Platform::Format("{0} x {1}", Platform::Screen::Width(), Platform::Screen::Height());
}

const char* DeviceHelper::GetNetworkStatus() {
    constexpr const char* names[] = {"NoNetwork", "Cellular", "Wifi"};
    return names[APIManager::Instance().GetNetworkStatus()];
}

}
