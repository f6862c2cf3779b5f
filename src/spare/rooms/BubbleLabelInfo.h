#pragma once
#include "framework/Game.h"
#include "platform/scene/Node.h"

namespace Game {

enum class BubbleArea { LeftTop = 1, RightTop, LeftBottom, RightBottom };

// Says where a panel's button and arrow go: diagonally from the panel towards the middle of the area around it.
struct BubbleLabelInfo {
    BubbleLabelInfo(const Node& ui, const Node& rootArea);

    static constexpr float L = 200;  // the step along each axis
    Game::BubbleArea BubbleArea;     // the quarter that holds the panel
    Vec3 CornerPos;                  // that quarter's outer corner
    float Angle;                     // of the panel, seen from that corner
    Vec3 LabelPos, DragOrgPos;       // of a label and of the button, from the panel
    float Angle45;                   // of the arrow
};

}
