#include "decoration/world/streaming/QualityMgr.h"

#include "platform/assets/Assets.h"
#include "platform/device/DeviceFacts.h"
#include "platform/scene/Screen.h"

namespace Game {

namespace {

constexpr int LowTierWidth = 956, LowTierHeight = 538;

QualityMgr::QualityLevel TierOf(const DeviceFacts& device) {
    using enum QualityMgr::QualityLevel;
    if (device.system.find("Android") == std::string::npos || device.memoryMb == 0) return High;
    return device.memoryMb < 2000 ? VeryLow : device.memoryMb < 2100 ? Low : device.memoryMb < 3000 ? Medium : High;
}

}

bool DeviceCheck::GraphicMemeryLeak() {
    static constexpr const char* Models[] = {"Redmi S2",
                                             "Redmi Y2",
                                             "Redmi 8A",
                                             "Redmi 7A",
                                             "moto g(5)",
                                             "Moto G (5S)",
                                             "Moto G (5) Plus",
                                             "moto g(6)",
                                             "Moto Z Play Droid",
                                             "moto g(7)",
                                             "Moto Z (2) Play",
                                             "Moto Z Play",
                                             "REVVLRY",
                                             "XT1799-2",
                                             "moto e5 plus",
                                             "Moto G (5th Gen)",
                                             "SM-J610FN",
                                             "Galaxy J4",
                                             "Galaxy A6+",
                                             "Galaxy J8",
                                             "LG Stylo 4",
                                             "LG Q7+",
                                             "L-03K",
                                             "Q8",
                                             "QStylus",
                                             "LG Q6",
                                             "DM-01K",
                                             "LG Stylus2 Plus",
                                             "HUAWEI MAR-LX2",
                                             "HUAWEI STK-L22",
                                             "vsmart",
                                             "VIBE K6 Power",
                                             "Aquaris V",
                                             "honor 6A Pro",
                                             "Y7"};
    const std::string& model = DeviceFacts::Get().model;
    return std::ranges::any_of(Models, [&](const char* name) { return model.find(name) != std::string::npos; });
}

void QualityMgr::Start() {
    level = TierOf(DeviceFacts::Get());
    bool isWeak = level < QualityLevel::Medium;
    if (isWeak) SetDesignContentScale(LowTierWidth, LowTierHeight);
    Assets::AllowLargeAtlases(!isWeak);
}

void QualityMgr::SetDesignContentScale(int designWidth, int designHeight) {
    if (scaleWidth == 0) {
        int64_t width = Screen::Width(), height = Screen::Height();
        if (designWidth * height < designHeight * width)
            designWidth = int(designHeight * width / height);
        else
            designHeight = int(designWidth * height / width);
        if (designWidth >= width) return;
        scaleWidth = designWidth, scaleHeight = designHeight;
    }
    if (scaleWidth < 1 || scaleHeight < 1) return;
    scaleWidth ^= 1;  // phones ignore a resolution that equals the last one
    Screen::SetSize(scaleWidth, scaleHeight);
}

}
