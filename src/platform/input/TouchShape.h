#pragma once
#include <span>
#include <vector>

#include "platform/draw/Drawable.h"

namespace Platform {

// Tests a point against a polygon by the even-odd rule. Lower and left edges are inside, upper and right ones outside.
bool IsInside(std::span<const Vec2> polygon, Vec2 point);

// An invisible polygon that catches touches, for irregular world objects such as a cottage or a pond. Its corners are
// in local space.
class TouchShape : public Drawable {
public:
    TouchShape() { catchesTouches = true; }
    std::vector<Vec2> corners;

    bool Contains(Vec3 world) const;
    bool Covers(Vec2 local) const override { return IsInside(corners, local); }
    void Draw(DrawList&) override {}
};

}
