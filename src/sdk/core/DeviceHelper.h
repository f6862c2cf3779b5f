#pragma once
// The device and the build as the game server hears of them.
#include <cstdint>
#include <string>
#include <utility>

namespace Protocol {
enum Platform : int;
}

namespace Sdk {

class DeviceHelper {
public:
    static const std::string& GetDeviceId();  // as it was when the save began, so a restored save keeps its device
    static Protocol::Platform GetPlatform();
    static std::string GetUserAgent();  // "Quiet Orchard Lane/Google/1.0.0"
    static const char* GetPlatformString() { return "Google"; }
    static const std::string& GetAppVersion();
    static const char* GetNetworkStatus();  // "NoNetwork", "Cellular" or "Wifi"
    static const char* GetLocalIp() { return "0.0.0.0"; }
    static const char* GetSchemeParams() { return ""; }
    static int64_t CurrentTimeMillis();
    static std::string GetTimezone();  // the zone's name outside summer time

    // Hardware and system.
    static int64_t GetTotalMemory();  // megabytes
    static const std::string& GetDeviceModel();
    static const std::string& GetDeviceType();
    static const std::string& GetCPU();
    static const std::string& GetOSName();
    static const std::string& GetOSVersion() { return GetOSName(); }
    static std::pair<int, int> GetOSVersionNumbers();  // main and secondary; on Android the API level and 0
    static std::string GetLanguage();                  // "English", "French"
    static std::string GetRegion() { return GetLanguage(); }
    static std::string GetCountry() { return GetLanguage(); }
    static bool IsNative() { return true; }
    static bool IsIOSOrAndroid() { return true; }

    // The screen.
    static std::string GetResolution();  // "768 x 1366 @ 60Hz"
    static float GetScreenWHRate();
    static bool IsWideScreenDevice() { return GetScreenWHRate() <= 1.5f; }
    static bool IsFullScreenIOS() { return false; }
    static bool IsFullScreenIOS_Portrait() { return false; }

    static void ScheduleLocalNotification(int id, std::string title, std::string message, int seconds);
    static void CancelNotification(int id);
};

}
