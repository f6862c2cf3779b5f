#pragma once
#include "events/kit/model/Progress.h"
#include "platform/scene/Component.h"
#include "platform/time/Tween.h"

namespace Game {

// A bar with the text "35/60". It sits on the filled image, whose child "Text" has the numbers.
class ProgressBar : public Component {
public:
    void Show(Progress progress);
    // Counts to the new numbers. If the goal has changed, the bar fills up first and begins again. Returns false if it
    // shows them already.
    bool MoveTo(Progress progress);

private:
    void Paint(Progress progress);
    void Count(Progress to, Callback<> done = {});

    Progress shown, goal;
    Tween moving;
};

}
