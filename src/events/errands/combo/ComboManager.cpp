#include "events/errands/combo/ComboManager.h"

#include <algorithm>
#include <utility>

#include "events/errands/ErrandEvents.h"
#include "events/errands/combo/ComboPlayConfigManager.h"
#include "platform/core/Clock.h"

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
    if (const Config::ComboPlayCombo* next = Row(Count() + 1)) CountDown(next->Time);
}

void ComboManager::CountDown(double seconds) {
    breaking.Cancel();
    secondsLeft = seconds;
    breaksAt = Clock::GameTime() + seconds;
    if (!isPaused && seconds > 0) breaking = After(Presence::Owner(), seconds, [this] { Reset(); });
}

void ComboManager::Pause() {
    if (std::exchange(isPaused, true)) return;
    breaking.Cancel();
    secondsLeft = breaksAt - Clock::GameTime();
}

void ComboManager::Resume() {
    if (std::exchange(isPaused, false) && IsComboState()) CountDown(secondsLeft);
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
