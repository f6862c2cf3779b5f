#pragma once
// While the game waits for an answer that the player asked for: nothing can be touched, and after `delayTime` seconds a
// blossom turns on a dimmed screen. It gives up by itself.
//
//   WaitingManager::OpenWindow(10, 0.5f);
//   ...
//   WaitingManager::CloseWindow();     // in every answer, good or bad
#include <functional>

namespace Game {

class WaitingManager {
public:
    static void OpenWindow(float timeOut = 30, float delayTime = 0, std::function<void()> onTimeout = {});
    static void CloseWindow();
    static bool IsOpen();
};

}
