#pragma once
#include "framework/Game.h"
#include "framework/Presence.h"
#include "framework/Singleton.h"
#include "platform/time/Timers.h"

namespace Config {
struct ComboPlayCombo;
}

namespace Game {

// Counts the merges that follow each other quickly. The count is never saved.
class ComboManager : public Singleton<ComboManager> {
public:
    int Count() const { return *count; }
    bool IsComboState() const { return Count() > 0; }
    void AddCombo();  // a merge; the next one has to follow in time
    void Reset();
    void Pause();  // the next merge has all the time until Resume
    void Resume();

    float GetCurScoreMultiples() const;
    bool IsDisplayed() const;  // the board shows the count

private:
    const Config::ComboPlayCombo* Row(int combo) const;  // counts beyond the last row are like that one

    void CountDown(double seconds);

    OfPlayer<int> count;
    TimerHandle breaking;
    double secondsLeft = 0, breaksAt = 0;  // the latter in game time
    bool isPaused = false;
};

}
