#pragma once
#include <algorithm>

namespace Game {

// The timing of the light that runs around the wheel. It speeds up, makes its laps over the slots that are left, slows
// down in the last one, and stops one slot before the drawn one.
struct LotteryWalk {
    static constexpr float startDelay = 0.3f, endDelay = 0.05f, changeDelay = 0.05f, finalDelay = 0.5f;
    static constexpr int spinRounds = 5;

    int slotsLeft;
    int drawnPosition;  // among them, from 0

    int TotalStep() const { return drawnPosition + slotsLeft * (spinRounds + 1); }

    float SecondsAfter(int step) const {
        const int intoLastLap = step - (TotalStep() - slotsLeft);
        if (intoLastLap < 0) return std::max(endDelay, startDelay - changeDelay * static_cast<float>(step));
        return changeDelay +
               static_cast<float>(intoLastLap) / static_cast<float>(slotsLeft) * (finalDelay - changeDelay);
    }
};

}
