#include "events/errands/combo/ComboManager.h"

#include <algorithm>

#include "events/errands/ErrandEvents.h"
#include "events/errands/combo/ComboPlayConfigManager.h"

namespace Game {

const Config::ComboPlayCombo* ComboManager::Row(int combo) const {
    const auto& rows = Config::ComboPlayConfigManager::Instance().ComboPlayComboList;
    const Config::ComboPlayCombo* last = nullptr;
    for (const Config::ComboPlayCombo& row : rows)
        if (row.ComboCount <= combo) last = &row;
    return last;
}

void ComboManager::AddCombo() {
    ++*count;
    EventEnum::COMBO_PLAY_COMBO_STATE_REFRESH.Post();
    breaking.Cancel();
    if (const Config::ComboPlayCombo* next = Row(Count() + 1))
        breaking = After(Presence::Owner(), next->Time, [this] { Reset(); });
}

void ComboManager::Reset() {
    breaking.Cancel();
    *count = 0;
    EventEnum::COMBO_PLAY_COMBO_STATE_REFRESH.Post();
}

float ComboManager::GetCurScoreMultiples() const {
    const Config::ComboPlayCombo* row = Row(Count());
    return row ? float{row->ScoreMultiples} : 1;
}

bool ComboManager::IsDisplayed() const {
    const Config::ComboPlayCombo* row = Row(Count());
    return row && row->Display;
}

}
