#pragma once
// What the game asks of the system around it. Without a window, as in tests, nothing leaves the program.
#include <string>
#include <string_view>

namespace Platform {

class DeviceSystem {
public:
    static void KeepAwake(bool awake);  // the screen does not go dark by itself
    // In the browser. False for anything but http and https, and when the system refuses.
    static bool OpenAddress(const std::string& address);
    static const std::string& LastAddress();  // the last one opened
    static void SetClipboard(const std::string& text);
    static std::string Clipboard();
};

}
