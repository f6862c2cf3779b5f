#pragma once
#include <cmath>
#include <numbers>

#include "framework/Game.h"
#include "platform/scene/Node.h"
#include "platform/widgets/GlyphPlacer.h"

namespace Game {

// Lays the rich text of its node clockwise along an arc around the node's origin. Blanks narrow the step between the
// glyphs but take no place themselves. It costs nothing while the screen is not redrawn.
class CircleText : public Component, public GlyphPlacer {
public:
    float radius = 50;
    float srcAngle = 90;  // of the first glyph, counter-clockwise from the top
    float totalDegree = 180;

    // Call this after changing a field, too.
    void PutAroundCircle(float baseDegree) {
        srcAngle = baseDegree;
        GetNode().MarkDirty();
    }

    Affine PlaceGlyph(size_t index, size_t characters, Vec2 center) const override {
        if (!IsEnabled()) return {};
        const float angle = (srcAngle - totalDegree * index / characters) * std::numbers::pi_v<float> / 180;
        const float cos = std::cos(angle), sin = std::sin(angle);
        return Affine{cos, sin, -sin, cos, 0, 0} * Affine{1, 0, 0, 1, -center.x, radius - center.y};
    }
};

}
