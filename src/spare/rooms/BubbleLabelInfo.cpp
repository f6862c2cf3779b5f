#include "spare/rooms/BubbleLabelInfo.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Game {

BubbleLabelInfo::BubbleLabelInfo(const Node& ui, const Node& rootArea) {
    using enum Game::BubbleArea;
    Vec3 p = rootArea.ToLocal(ui.Position());
    bool isTop = p.y > 0 && p.x != 0, isLeft = p.x < 0 && p.y != 0;  // A point on an axis counts as right and bottom.
    BubbleArea = isTop ? (isLeft ? LeftTop : RightTop) : (isLeft ? LeftBottom : RightBottom);

    Vec2 half = rootArea.Size() / 2, inwards{isLeft ? 1.f : -1.f, isTop ? -1.f : 1.f};
    CornerPos = {-inwards.x * half.x, -inwards.y * half.y, 0};
    DragOrgPos = inwards * L;
    Angle45 = (isTop ? 45.f : 135.f) * -inwards.x;

    float distance = (p - CornerPos).Length(), scale = distance > 1e-5f ? 1 / distance : 0;
    LabelPos = Vec2{inwards.x * (half.x - std::abs(p.x)), inwards.y * (half.y - std::abs(p.y))} * (L * scale);
    float cosine = std::clamp((p.y - CornerPos.y) * scale * inwards.y, -1.f, 1.f);
    float turn = std::acos(cosine) * 180 / std::numbers::pi_v<float>;
    Angle = isTop ? (isLeft ? turn : 360 - turn) : (isLeft ? 180 - turn : 180 + turn);
}

}
