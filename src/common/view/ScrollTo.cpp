#include "common/view/ScrollTo.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "platform/core/Log.h"
#include "platform/scene/Layout.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/ScrollView.h"

namespace Game {

Vec3 CommonUtils::ConvertLocalPosToWorldPos(const Node& target, MoveTargetType targetType) {
    constexpr Vec2 shares[] = {{0.5f, 1}, {0.5f, 0}, {0.5f, 0.5f}, {0, 0.5f}, {1, 0.5f}};
    auto index = static_cast<size_t>(targetType);
    if (index >= std::size(shares)) return target.Position();
    Vec2 fromPivot = shares[index] - target.Pivot(), size = target.Size();
    Vec3 point = target.LocalPosition() + Vec3{fromPivot.x * size.x, fromPivot.y * size.y};
    return target.Parent() ? target.Parent()->ToWorld(point) : point;
}

void CommonUtils::ScrollViewMoveTarget(ScrollView& scroll, const Node& target, const Node& viewPoint,
                                       Callback<> callback, float duration, float skipAnimDis,
                                       MoveTargetType targetType, MoveTargetType viewPointType) {
    const Node& axes = scroll.GetNode();
    Vec3 away = axes.ToLocal(ConvertLocalPosToWorldPos(viewPoint, viewPointType)) -
                axes.ToLocal(ConvertLocalPosToWorldPos(target, targetType));
    bool horizontal = scroll.settings.horizontal, vertical = scroll.settings.vertical;
    bool isNear = (horizontal || vertical) && (!horizontal || std::abs(away.x) <= skipAnimDis) &&
                  (!vertical || std::abs(away.y) <= skipAnimDis);
    if (isNear) {
        if (callback) callback();
        return;
    }
    Vec2 room = scroll.Content()->Size() - viewPoint.Size(), goal = scroll.Position();
    if (room.x > 0) goal.x = std::clamp(goal.x - away.x / room.x, 0.f, 1.f);
    if (room.y > 0) goal.y = std::clamp(goal.y - away.y / room.y, 0.f, 1.f);
    scroll.Stop();
    Tween::Scroll(scroll, goal, duration).OnEnd(std::move(callback));
}

void CommonUtils::HorizontallyAlign(ScrollView& scroll, const Node& target, float alignment) {
    if (!scroll.Content()) return;
    RebuildNow(*scroll.Content());  // windows call this right after filling the list
    scroll.SetHorizontalPosition(CalculateHorizontalNormalizedPosition(scroll, target, alignment));
}

float CommonUtils::CalculateHorizontalNormalizedPosition(const ScrollView& scroll, const Node& target,
                                                         float alignment) {
    const Node& content = *scroll.Content();
    Rect rect = target.LocalRect();
    Vec3 point = content.ToLocal(target.ToWorld({rect.x + alignment * rect.width, rect.Center().y}));
    float fromLeft = point.x - content.LocalRect().x, shown = scroll.GetNode().Size().x;
    float room = content.Size().x - shown;
    return room > 0 ? std::clamp((fromLeft - shown / 2) / room, 0.f, 1.f) : 0;
}

void CommonUtils::ScrollVertically2Cell(ScrollView& scroll, int cellIndex, int cellCount, GridScroll how) {
    Node& content = *scroll.Content();
    const auto* grid = content.Get<GridLayout>();
    if (!grid) return Log::Error("{0} is no grid", content.Path());
    float cellHeight = grid->GetRules().cellSize.y, pitch = cellHeight + grid->GetRules().spacing.y;
    int columns = std::max(how.colsPerRow, 1), rows = (cellCount + columns - 1) / columns;
    int highestRow = std::max(rows - static_cast<int>(how.viewportHeight / std::max(cellHeight, 1.f)), 0);
    int row = how.colsPerRow > 0 ? std::min(cellIndex / columns, highestRow) : 0;
    float height = content.Size().y > 1 ? content.Size().y : float(rows) * pitch;  // it may not be laid out yet
    float y = std::min(float(row) * pitch, std::max(height - how.viewportHeight, 0.f));

    scroll.Stop();
    if (how.scrollFrames != 0)
        Tween::MoveAnchoredY(content, y, float(how.scrollFrames) / 60);
    else
        scroll.SetContentPosition({content.AnchoredPosition().x, y});
}

}
