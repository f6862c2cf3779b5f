#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Text.h"

namespace Game {

// A bar in two halves, the player's on the left and the leading robot's on the right. The higher score pushes the seam
// towards the other side.
class SoloScoreBar : public Component {
public:
    struct Scores {
        int mine = 0, robot = 0;
        bool operator==(const Scores&) const = default;
    };
    struct Widths {
        float total = 0, least = 0, most = 0;  // the last two are for the player's half
        float OfMyHalf(Scores scores) const;
    };

    void Bind(Text& myLabel, Text& robotLabel, Widths barWidths);  // each label is a child of its half
    void Show(Scores scores);
    float CountTo(Scores scores);  // returns the seconds that it takes

private:
    void Draw(Scores scores, float myWidth);

    Ref<Text> mine, robot;
    Widths widths;
    Scores shown;
    Tween counting;
};

}
