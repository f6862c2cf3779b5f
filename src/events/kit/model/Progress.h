#pragma once
#include <string>

#include "events/kit/model/RewardTrack.h"

namespace Game {

// How far the player is on the way to something. A ProgressBar shows it.
struct Progress {
    int have = 0;
    int need = 0;  // 0 when nothing is left to reach: the bar is full then, and shows `have` alone

    bool operator==(const Progress&) const = default;
    std::string Text() const;  // "35/60", and "60/60" beyond the goal
};

// How far the score is on its way to the track's next prize.
Progress ProgressOn(const RewardTrack& track, int score);

}
