#include "platform/input/TouchShape.h"

#include "platform/scene/Node.h"

namespace Platform {

bool IsInside(std::span<const Vec2> polygon, Vec2 point) {
    bool inside = false;
    for (size_t i = 0, before = polygon.size() - 1; i < polygon.size(); before = i++) {
        Vec2 a = polygon[before], b = polygon[i];
        if ((point.y < a.y) != (point.y < b.y) && point.x - b.x < (point.y - b.y) * (a.x - b.x) / (a.y - b.y))
            inside = !inside;
    }
    return inside;
}

bool TouchShape::Contains(Vec3 world) const {
    return Covers(GetNode().ToLocal(world).XY());
}

}
