#pragma once
#include <string>

#include "events/kit/model/RewardTrack.h"
#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/time/Tween.h"

namespace Game {

struct Progress {
    int have = 0;
    int need = 0;  // 0 when nothing is left to reach: the bar is full then, and shows `have` alone

    bool operator==(const Progress&) const = default;
    std::string Text() const;
};

// How far the score is on its way to the track's next prize.
Progress ProgressOn(const RewardTrack& track, int score);

// A bar with the text "35/60". It sits on the filled image, whose child "Text" has the numbers.
class ProgressBar : public Component {
public:
    void Show(Progress progress);
    // Counts to the new numbers. If the goal has changed, the bar fills up first and begins again.
    void MoveTo(Progress progress);

private:
    void Paint(Progress progress);
    void Count(Progress to, Callback<> done = {});

    Progress shown, goal;
    Tween moving;
};

}
