#pragma once
#include "framework/Game.h"
#include "framework/Singleton.h"

namespace Game {

// Asks the server for the ad sheets and the player's groups again while the game runs: a minute after loading, and then
// about every twenty minutes.
class AdRemoteConfigLogic : public Singleton<AdRemoteConfigLogic> {
public:
    void Init();  // starts over with the short first interval

private:
    void InvokeFunction();

    int requestIndex = 1;       // minutes until the next refresh
    double curRequestTime = 0;  // real seconds
};

}
