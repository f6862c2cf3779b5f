#pragma once
#include <string_view>

#include "events/racing/rounds/views/SpeedRaceRow.h"

namespace Game {

// A racer's lane: the mole rides on the handle of a slider, whose fill is the tunnel behind it.
class MoleRacePlayerItem : public SpeedRaceRow {
    void OnInit() override;
    float ProgressOf(int score) const override;
    void ShowScore(int score) override;
    void ShowProgress(float share) override;
    void ShowMoving(bool isMoving) override;
    void ShowMedal() override;
    void ShowFinish(std::string_view animation) override;

    void SetBgObjState(int showIndex);
    void ShowMoveIndex(int index);  // -1 hides all digging effects
    Node& Digger() const;
};

}
