#pragma once
// Measures net play time under any number of keys. A clock stands still while the game is in the background, while an
// ad plays and while its owner pauses it. Nothing is saved.
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/data/OrderedMap.h"

namespace Game {

// One clock, in real seconds.
class GamePlayTimeData {
public:
    void StartTracking();
    void StopTracking();
    void PauseTracking(bool isPaused);  // a paused clock ignores every start
    void ResetTracking();
    float GetTotalPlayTime() const;

private:
    double sessionStartTime = 0, totalPlayTimeSeconds = 0;
    bool isTracking = false, isSpecialPaused = false;
};

class GamePlayTimeTracker : public Manager<GamePlayTimeTracker> {
public:
    // A clock exists from its first start. Before that it reads 0 and ignores pause and stop.
    void StartTracking(std::string_view placeId, bool isReset);
    void PauseTracking(std::string_view placeId, bool isPaused);
    void StopTracking(std::string_view placeId);
    float GetTotalPlayTime(std::string_view placeId) const;

    void StartAllTracking();
    void StopAllTracking();
    void OnPause(bool paused) override { paused ? StopAllTracking() : StartAllTracking(); }

private:
    OrderedMap<std::string, GamePlayTimeData> clocks;
};

}
