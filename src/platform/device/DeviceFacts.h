#pragma once
// What this device and this build are. Read once, at the first question; tests and play scripts write other answers in.
#include <cstdint>
#include <string>
#include <string_view>

namespace Platform {

struct DeviceFacts {
    std::string id;  // the same at every start, different for every user of every device
    std::string model, type, system, language, region, processor;
    int64_t memoryMb = 0, processorMhz = 0;  // 0 unknown
    std::string productName, versionName;
    int versionCode = 0;
    std::string advertisingId;  // empty if the player has turned it off

    static DeviceFacts& Get();
    void SetLocale(std::string_view name);  // "de_AT.UTF-8" gives "de" and "AT"
};

}
