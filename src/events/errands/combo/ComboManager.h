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

    float GetCurScoreMultiples() const;
    bool IsDisplayed() const;  // the board shows the count

private:
    const Config::ComboPlayCombo* Row(int combo) const;  // counts beyond the last row are like that one

    OfPlayer<int> count;
    TimerHandle breaking;
};

}
