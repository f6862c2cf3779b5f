#pragma once
// Operating system services. Without a window, as in tests, they have no outside effect.
#include <string>
#include <string_view>

namespace Platform {

class DeviceSystem {
public:
    static void KeepAwake(bool awake);  // the screen does not go dark by itself
    // Opens a URL in the browser. Returns false for schemes other than http and https, or if the system refuses.
    static bool OpenAddress(const std::string& address);
    static const std::string& LastAddress();  // the last one opened
    static void SetClipboard(const std::string& text);
    static std::string Clipboard();
};

}
