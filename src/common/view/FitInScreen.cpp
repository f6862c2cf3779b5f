/*
 * Brings an element inside the camera's world rectangle less the margins. It measures the element,
 * shrinks it if it is too wide or too high, and then shifts it just far enough.
 */
#include "common/view/FitInScreen.h"

#include <algorithm>

#include "common/tree/UIRectExtension.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"

namespace Game {

namespace {

Rect WorldRect(Node& node) {
    // The layout is rebuilt first, so that the rectangle reflects the present content and scale.
    RebuildNow(node);
    return XUtility::GetWorldRect(node);
}

// How far a length has to move to lie within another one; the low end counts most.
float Inwards(float low, float high, float allowedLow, float allowedHigh) {
    // With 0 to 100 allowed, 90 to 120 moves by -20, and what already lies inside moves by 0.
    return low < allowedLow ? allowedLow - low : std::min(allowedHigh - high, 0.f);
}

}

Vec3 XUtility::SetUIRectInScreen(Node* rect, float topDistance, float bottomDistance, float leftDistance,
                                 float rightDistance) {
    if (!rect) return {};
    Rect screen = GetCameraWorldRect();
    Rect allowed{screen.x + leftDistance, screen.y + bottomDistance, screen.width - leftDistance - rightDistance,
                 screen.height - topDistance - bottomDistance};
    Rect now = WorldRect(*rect);
    // The 1 keeps a small element from being enlarged.
    float size = std::min({1.f, allowed.width / now.width, allowed.height / now.height});
    if (size < 1) {
        rect->SetLocalScale(rect->LocalScale() * size);
        // Scaling has moved the edges, so the shift needs a new measurement.
        now = WorldRect(*rect);
    }
    Vec3 move{Inwards(now.x, now.Right(), allowed.x, allowed.Right()),
              Inwards(now.y, now.Top(), allowed.y, allowed.Top()), 0};
    rect->SetPosition(rect->Position() + move);
    return move;
}

}
