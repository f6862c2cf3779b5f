#pragma once

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Platform {
class Node;
class ScrollView;
}

namespace Game::CommonUtils {

enum class MoveTargetType : int { Top, Bottom, Middle, Left, Right };  // the middle of an edge, or of the whole

// Scrolls until a point of the target lies on a point of `viewPoint`, usually the viewport, as far as the content goes.
// If the distance is less than `skipAnimDis` layout units, it does not scroll and calls back at once.
void ScrollViewMoveTarget(ScrollView& scroll, const Node& target, const Node& viewPoint, Callback<> callback = {},
                          float duration = 0.3f, float skipAnimDis = 0,
                          MoveTargetType targetType = MoveTargetType::Middle,
                          MoveTargetType viewPointType = MoveTargetType::Middle);

}
