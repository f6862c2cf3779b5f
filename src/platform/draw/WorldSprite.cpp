#include "platform/draw/WorldSprite.h"

#include "platform/draw/DrawList.h"
#include "platform/input/TouchShape.h"
#include "platform/scene/Screen.h"

namespace Platform {

Rect WorldSprite::LocalBounds() const {
    if (!GetSprite()) return {};
    const Sprite& s = *GetSprite();
    Vec2 size = s.size / Screen::unitsPerWorldUnit;
    return {-s.pivot.x * size.x, -s.pivot.y * size.y, size.x, size.y};
}

bool WorldSprite::Covers(Vec2 local) const {
    if (!GetSprite()) return false;
    const auto& outline = GetSprite()->outline;
    return outline.empty() ? LocalBounds().Contains(local) : IsInside(outline, local * Screen::unitsPerWorldUnit);
}

void WorldSprite::Draw(DrawList& list) {
    if (Shown()) list.AddSprite(*Shown(), LocalBounds(), Tint(), Blend::Normal, 1 / Screen::unitsPerWorldUnit);
}

}
