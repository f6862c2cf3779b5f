#pragma once
#include <span>
#include <vector>

#include "platform/draw/Drawable.h"

namespace Platform {

// Even-odd. A lower or left edge counts as inside, an upper or right one as outside.
bool IsInside(std::span<const Vec2> polygon, Vec2 point);

// An area that catches touches and shows nothing, for things of the world whose rectangle says little: a cottage, a
// pond. Its corners are in the node's own space.
class TouchShape : public Drawable {
public:
    TouchShape() { catchesTouches = true; }
    std::vector<Vec2> corners;

    bool Contains(Vec3 world) const;
    bool Covers(Vec2 local) const override { return IsInside(corners, local); }
    void Draw(DrawList&) override {}
};

}
