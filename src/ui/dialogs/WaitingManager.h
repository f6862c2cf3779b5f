#pragma once
// Blocks all touches while the game waits for an answer that the player asked for. After `delayTime` seconds the screen
// dims and a spinner shows. After `timeOut` seconds the indicator closes by itself.
//
//   WaitingManager::OpenWindow(10, 0.5f);
//   ...
//   WaitingManager::CloseWindow();     // on success and on failure

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Game {

class WaitingManager {
public:
    static void OpenWindow(float timeOut = 30, float delayTime = 0, Callback<> onTimeout = {});
    static void CloseWindow();
    static bool IsOpen();
};

// Shortcuts for waiting without a delay.
namespace Global {
inline void ShowUIWaiting(float timeout, Callback<> onTimeout = {}) {
    WaitingManager::OpenWindow(timeout, 0, std::move(onTimeout));
}
inline void HideUIWaiting() {
    if (WaitingManager::IsOpen()) WaitingManager::CloseWindow();
}
}

}
