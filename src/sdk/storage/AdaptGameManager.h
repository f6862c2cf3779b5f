#pragma once
// Saves from before the present game start afresh, once, and keep their diamonds. Runs after every login.
#include <functional>

namespace Sdk {

struct AdaptGameManager {
    // What the higher parts of the program know.
    int initCoin = 0, initDiamond = 0;        // "InitCoin" and "InitDiamond" of the global numbers
    std::function<void()> adaptBoard;         // builds the main merge board anew
    std::function<void()> updateRoomChapter;  // lets the room mode choose its chapter again

    void AdaptGame() const;
};

}
