#pragma once
#include "framework/Game.h"
#include "framework/SceneFsm.h"

namespace Game {

// The argument of the scene state FlushGame.
struct FsmParamFlush {
    int level = 0;
    StatusType preState = StatusType::Home;
};

}
