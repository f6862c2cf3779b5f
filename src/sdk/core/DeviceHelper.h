#pragma once
// The device and the build as the game server hears of them.
#include <string>

namespace Protocol {
enum Platform : int;
}

namespace Sdk {

class DeviceHelper {
public:
    static const std::string& GetDeviceId();  // as it was when the save began, so a restored save keeps its device
    static Protocol::Platform GetPlatform();
    static std::string GetUserAgent();  // "Quiet Orchard Lane/Google/1.0.0"
    static std::string GetResolution();
    static const char* GetNetworkStatus();  // "NoNetwork", "Cellular" or "Wifi"
};

}
