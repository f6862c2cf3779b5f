#pragma once
#include "sdk/native/SableNativeBridge.h"

namespace Game {

// Asks for the player's permission to track for advertising, on systems that require it. The game does not depend on
// the answer.
struct IDFAManager {
    static bool isVersionSucc() { return Sdk::SableNativeBridge::IOSSAvailableFourteenFive(); }
    static void RequestIDFA() {
        if (isVersionSucc()) Sdk::SableNativeBridge::RequestTrackingAuthorization("IDFAManager");
    }
};

}
