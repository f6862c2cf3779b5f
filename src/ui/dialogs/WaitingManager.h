#pragma once
// Blocks all touches while the game waits for an answer that the player asked for. After `delayTime` seconds the screen
// dims and a spinner shows. Several may wait at once: the spinner goes with the last of them, and each ends by itself
// after `timeOut` seconds.
//
//   const int wait = WaitingManager::OpenWindow(10, 0.5f);
//   ...
//   WaitingManager::End(wait);         // on success and on failure

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Game {

class WaitingManager {
public:
    static int OpenWindow(float timeOut = 30, float delayTime = 0, Callback<> onTimeout = {});
    static bool End(int wait);  // returns false if it had ended by itself
    static void CloseWindow();  // ends all, for whoever takes the screen over
    static bool IsOpen();
};

// Shortcuts for waiting without a delay.
namespace Global {
inline int ShowUIWaiting(float timeout, Callback<> onTimeout = {}) {
    return WaitingManager::OpenWindow(timeout, 0, std::move(onTimeout));
}
inline void HideUIWaiting() {
    if (WaitingManager::IsOpen()) WaitingManager::CloseWindow();
}
}

}
