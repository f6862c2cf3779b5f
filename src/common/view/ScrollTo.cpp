#include "common/view/ScrollTo.h"

#include <algorithm>
#include <cmath>

#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/ScrollView.h"

namespace Game {

namespace {

Vec3 PointOf(const Node& node, CommonUtils::MoveTargetType type) {
    constexpr Vec2 shares[] = {{0.5f, 1}, {0.5f, 0}, {0.5f, 0.5f}, {0, 0.5f}, {1, 0.5f}};
    Vec2 share = shares[static_cast<int>(type)];
    Rect rect = node.LocalRect();
    return node.ToWorld({rect.x + share.x * rect.width, rect.y + share.y * rect.height, 0});
}

}

void CommonUtils::ScrollViewMoveTarget(ScrollView& scroll, const Node& target, const Node& viewPoint,
                                       Callback<> callback, float duration, float skipAnimDis,
                                       MoveTargetType targetType, MoveTargetType viewPointType) {
    const Node& axes = scroll.GetNode();
    Vec3 away = axes.ToLocal(PointOf(viewPoint, viewPointType)) - axes.ToLocal(PointOf(target, targetType));
    bool isNear = (!scroll.settings.horizontal || std::abs(away.x) <= skipAnimDis) &&
                  (!scroll.settings.vertical || std::abs(away.y) <= skipAnimDis);
    if (isNear) {
        if (callback) callback();
        return;
    }
    Vec2 room = scroll.Content()->Size() - viewPoint.Size(), goal = scroll.Position();
    if (room.x > 0) goal.x = std::clamp(goal.x - away.x / room.x, 0.f, 1.f);
    if (room.y > 0) goal.y = std::clamp(goal.y - away.y / room.y, 0.f, 1.f);
    Tween::Scroll(scroll, goal, duration).OnEnd(std::move(callback));
}

}
