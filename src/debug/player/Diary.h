#pragma once
#include "debug/player/Belongings.h"
#include "framework/Game.h"
#include "framework/Manager.h"

namespace Game {

// Notes beside the save what the player owns whenever it has changed. After a kill the next start is compared with
// that: the player must have what was there at one of the last moments, and not half of a deed.
class Diary : public Manager<Diary> {
public:
    // How many seconds of play the last end has cost. A ScriptFailure when the player has something else than ever
    // before.
    double CompareWithLastRun() const;

    void InitImmediately() override;
    void OnFrame() override;

private:
    std::vector<std::pair<int64_t, Amounts>> lastRun;  // by the device's clock
    Amounts atStart, noted;
};

}
