#pragma once
#include <vector>

#include "events/kit/robots/RobotRace.h"
#include "platform/scene/Component.h"

namespace Game {

// A racer's row in the main window: the lantern runs along the lane, and the whole row slides to the racer's place.
class CoinRaceRacingPlayerItem : public Component {
public:
    // Shows the racer as the window last showed them, and half a second later moves them to where they are.
    // `places` are the heights of the rows, from the first place.
    void Init(const Racer& racer, const std::vector<float>& places);
    // While it moves, the call does nothing: it goes on by itself when it arrives.
    void DoRefreshAnim();

private:
    void Show(float score, float height);
    void Arrive();

    Racer player;
    std::vector<float> places;
    float target = 1;  // the coins that finish the race
    int shownScore = 0, shownRank = 0;
    bool isMove = false;
};

}
