#pragma once
#include "events/racing/rounds/views/SpeedRaceRow.h"

namespace Game {

// A racer's column: the balloon rises with the score and leaves a dotted line below it.
class SpeedRacePlayerItem : public SpeedRaceRow {
    void ShowScore(int score) override;
    void ShowProgress(float share) override;
    void ShowMoving(bool isMoving) override;
};

}
