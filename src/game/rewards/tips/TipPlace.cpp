#include "game/rewards/tips/TipPlace.h"

#include <algorithm>

#include "common/tree/UIRectExtension.h"
#include "common/view/FitInScreen.h"
#include "common/view/ScreenShape.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Game {

namespace {

// The bubble's side that faces the thing, which way that is, how the tail is turned, and how far it reaches into the
// bubble to cover the rim. The bubble has a shadow below its lower rim.
struct Stand {
    Vec2 side, towards;
    float angle, overlap;
    TipDirection opposite;
};

// By TipDirection.
constexpr Stand stands[] = {{{0.5f, 0}, {0, -1}, 0, 11, TipDirection::Bottom},
                            {{0.5f, 1}, {0, 1}, 180, 5, TipDirection::Top},
                            {{1, 0.5f}, {1, 0}, 90, 5, TipDirection::Right},
                            {{0, 0.5f}, {-1, 0}, -90, 5, TipDirection::Left}};

// Returns how far the edge of the screen has pushed it over the thing.
float PlaceAt(Node& bubble, Node& tail, Vec3 thing, const Stand& stand) {
    constexpr float sideMargin = 0.08f;
    const float tailLength = tail.Size().y - stand.overlap;
    const float notch = XUtility::GetCameraWorldRect().height * static_cast<float>(ScreenShape::TopInset()) /
                        static_cast<float>(Screen::Height());
    bubble.SetPivot(stand.side);
    bubble.SetPosition(thing - Vec3(stand.towards * (tailLength * bubble.WorldScale().x)));
    const Vec2 moved = XUtility::SetUIRectInScreen(&bubble, notch, 0, sideMargin, sideMargin).XY();

    // The tail stays where it pointed, as far as the bubble reaches.
    const Vec2 along{stand.towards.x == 0 ? 1.f : 0.f, stand.towards.y == 0 ? 1.f : 0.f};
    const Vec2 half = bubble.Size() / 2 - Vec2{40, 40}, back = -moved / bubble.WorldScale().x;
    tail.SetAnchors(stand.side, stand.side);
    tail.SetLocalAngle(stand.angle);
    tail.SetAnchoredPosition(
        stand.towards * (tailLength - tail.Size().y / 2) +
        Vec2{along.x * std::clamp(back.x, -half.x, half.x), along.y * std::clamp(back.y, -half.y, half.y)});
    return moved.x * stand.towards.x + moved.y * stand.towards.y;
}

}

void PlaceTip(Node& bubble, Node& tail, Vec3 thing, TipDirection wanted) {
    const Stand& first = stands[static_cast<int>(wanted)];
    const float pushed = PlaceAt(bubble, tail, thing, first);
    if (pushed > 0 && PlaceAt(bubble, tail, thing, stands[static_cast<int>(first.opposite)]) > pushed)
        PlaceAt(bubble, tail, thing, first);  // there is even less room on the other side
}

}
