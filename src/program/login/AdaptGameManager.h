#pragma once
#include "framework/Game.h"

namespace Game {

// Saves from before the present game start afresh, once, and keep their diamonds. It runs after every login.
struct AdaptGameManager {
    static void AdaptGame();
};

}
