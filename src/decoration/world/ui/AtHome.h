#pragma once
#include "framework/Game.h"
#include "framework/SceneFsm.h"

namespace Game {

// The lane reacts to the player only in the two home states, not on the way to the board.
inline bool IsAtHome() {
    return SceneFsm::Current() == StatusType::Home || SceneFsm::Current() == StatusType::BackHome;
}

}
