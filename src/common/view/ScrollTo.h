#pragma once
// Brings an element of a scrolling list into view.
#include <vector>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"

namespace Platform {
class Node;
class ScrollView;
}

namespace Game::CommonUtils {

enum class MoveTargetType : int { Top, Bottom, Middle, Left, Right };  // the middle of an edge, or of the whole

Vec3 ConvertLocalPosToWorldPos(const Node& target, MoveTargetType targetType);  // any other value means the pivot

// Scrolls until a point of the target lies on a point of `viewPoint`, usually the viewport, as far as the content goes.
// If the distance is less than `skipAnimDis` layout units, it does not scroll and calls back at once.
void ScrollViewMoveTarget(ScrollView& scroll, const Node& target, const Node& viewPoint, Callback<> callback = {},
                          float duration = 0.3f, float skipAnimDis = 0,
                          MoveTargetType targetType = MoveTargetType::Middle,
                          MoveTargetType viewPointType = MoveTargetType::Middle);

// Puts a point of the target in the middle of a sideways list, at once. `alignment` runs from the target's left edge,
// 0, to its right edge, 1.
void HorizontallyAlign(ScrollView& scroll, const Node& target, float alignment = 0.5f);
float CalculateHorizontalNormalizedPosition(const ScrollView& scroll, const Node& target, float alignment = 0.5f);

struct GridScroll {
    int colsPerRow = 1;
    int scrollFrames = 0;  // the duration in sixtieths of a second; 0 jumps
    float viewportHeight = 0;
};
// Brings the row of a cell to the top, as far as the content goes. The content is a grid anchored at the top.
void ScrollVertically2Cell(ScrollView& scroll, int cellIndex, int cellCount, GridScroll how);
// The same for the first visible controller for which `isTargetCell(controller, target)` holds, if there is one.
template <class Controller, class Target, class IsVisible, class IsTarget>
void ScrollVertically2Cell(const std::vector<Controller>& controllers, const Target& target, IsVisible isCellVisible,
                           IsTarget isTargetCell, ScrollView& scroll, GridScroll how) {
    int count = 0, index = -1;
    for (const Controller& controller : controllers) {
        if (!isCellVisible(controller)) continue;
        if (index < 0 && isTargetCell(controller, target)) index = count;
        ++count;
    }
    if (index >= 0) ScrollVertically2Cell(scroll, index, count, how);
}

}
