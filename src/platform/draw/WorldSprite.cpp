/*
 * Draws one sprite around its node and tests hits against it. Bounds are in world units, whereas
 * the sprite's size, outline and borders are in layout units, hence the conversions.
 */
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
    constexpr float BorderScale = 1 / Screen::unitsPerWorldUnit;
    if (!Shown()) return;
    list.AddSprite(*Shown(), LocalBounds(), Tint(), Blend::Normal, BorderScale);
    // The surplus over 1 becomes the alpha of a second, additive pass: a light of 1.25 adds a
    // quarter of `color.a`.
    if (light > 1)
        list.AddSprite(*Shown(), LocalBounds(), color.WithAlpha(color.a * (light - 1)), Blend::Add, BorderScale);
}

}

template const Platform::ComponentType& Platform::TypeOf<Platform::WorldSprite>();
