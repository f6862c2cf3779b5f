#include "common/view/FitInScreen.h"

#include <algorithm>

#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Game {

namespace {

Rect WorldRect(Node& node) {
    RebuildNow(node);
    Vec3 corners[4];
    node.GetWorldCorners(corners);
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

// How far a length has to move to lie within another one; the low end counts most.
float Inwards(float low, float high, float allowedLow, float allowedHigh) {
    return low < allowedLow ? allowedLow - low : std::min(allowedHigh - high, 0.f);
}

}

Vec3 XUtility::SetWidgetRectInScreen(Node* rect, float topDistance, float bottomDistance, float leftDistance,
                                     float rightDistance) {
    if (!rect) return {};
    Vec3 low = ViewportToWorld({0, 0}), high = ViewportToWorld({1, 1});
    Rect allowed{low.x + leftDistance, low.y + bottomDistance, high.x - low.x - leftDistance - rightDistance,
                 high.y - low.y - topDistance - bottomDistance};
    Rect now = WorldRect(*rect);
    float size = std::min({1.f, allowed.width / now.width, allowed.height / now.height});
    if (size < 1) {
        rect->SetLocalScale(rect->LocalScale() * size);
        now = WorldRect(*rect);
    }
    Vec3 move{Inwards(now.x, now.Right(), allowed.x, allowed.Right()),
              Inwards(now.y, now.Top(), allowed.y, allowed.Top()), 0};
    rect->SetPosition(rect->Position() + move);
    return move;
}

}
