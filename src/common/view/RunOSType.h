#pragma once

namespace Game {

// The platform whose rules the game follows. The answers are the same on every device.
struct RunOSType {
    static constexpr bool IsAndroid = true, IsEditor = false, IsIOS = false;
};

}
