#pragma once
namespace Sdk {

// Whether this device is a weak one. Weak phones show the small size of every atlas, however sharp their screen.
class QualityManager {
public:
    static void MatchQuality();  // once, before the first atlas is loaded
    static bool IsLowPowerDevice() { return isWeak; }

private:
    static inline bool isWeak = false;
};

}
