/*
 * Draws a dark sheet around a rounded hole as a series of rings. Every outline has 36 points in
 * the same corner order, so AddRing can join two of them point by point, from the hole through the
 * soft rim to the sheet's corners. SetHole requests a redraw only when the hole differs.
 */
#include "platform/widgets/HoleMask.h"

#include <array>
#include <numbers>

#include "platform/draw/DrawList.h"
#include "platform/scene/Node.h"

namespace Platform {

namespace {

// Nine points include both ends of the quarter circle, so they lie 11.25 degrees apart.
constexpr int PerCorner = 9;
using Outline = std::array<Vec2, 4 * PerCorner>;

// Counter-clockwise from the right edge, cut off at the sheet's rectangle.
Outline OutlineOf(const HoleMask::Hole& hole, float grown, const Rect& room) {
    Vec2 half{hole.size.x / 2 + grown, hole.size.y / 2 + grown};
    // A hole of 100 by 40 with corner 30 gets radius 20, half its lower side; more would make the
    // corners overlap.
    float radius = std::clamp(hole.corner + grown, 0.f, std::min(half.x, half.y));
    Outline points;
    for (int i = 0; i < 4 * PerCorner; ++i) {
        int corner = i / PerCorner;
        // Point 13 is number 4 of corner 1, which gives (1 + 4/8) * 90 = 135 degrees.
        float angle = (static_cast<float>(corner) + static_cast<float>(i % PerCorner) / (PerCorner - 1)) *
                      std::numbers::pi_v<float> / 2;
        Vec2 middle{(half.x - radius) * (corner == 0 || corner == 3 ? 1.f : -1.f),
                    (half.y - radius) * (corner < 2 ? 1.f : -1.f)};
        Vec2 point = hole.center + middle + Vec2{std::cos(angle), std::sin(angle)} * radius;
        points[i] = {std::clamp(point.x, room.x, room.Right()), std::clamp(point.y, room.y, room.Top())};
    }
    return points;
}

// All nine points of a corner coincide, so the ring fans out from there to the rounded corner of
// the rim.
Outline CornersOf(const Rect& room) {
    Outline points;
    for (int i = 0; i < 4 * PerCorner; ++i) {
        int corner = i / PerCorner;
        points[i] = {corner == 0 || corner == 3 ? room.Right() : room.x, corner < 2 ? room.Top() : room.y};
    }
    return points;
}

void AddRing(DrawList& list, const Outline& inner, const Outline& outer, Color color) {
    constexpr int count = 4 * PerCorner;
    std::array<Vec2, 2 * count> points;
    std::copy(inner.begin(), inner.end(), points.begin());
    std::copy(outer.begin(), outer.end(), points.begin() + count);
    std::array<uint16_t, 6 * count> triangles;
    for (int i = 0; i < count; ++i) {
        // The remainder joins the last point to the first and closes the ring. Outer points have
        // the same index plus count.
        int next = (i + 1) % count, at = 6 * i;
        for (int corner : {i, next, count + next, i, count + next, count + i})
            triangles[at++] = static_cast<uint16_t>(corner);
    }
    list.AddMesh(Sprite{}, points, {}, triangles, color);
}

}

void HoleMask::SetHole(const Hole& value) {
    if (hole == value) return;
    hole = value;
    MarkDirty();
}

void HoleMask::Draw(DrawList& list) {
    Rect room = GetNode().LocalRect();
    if (hole.size.x <= 0 || hole.size.y <= 0) return list.AddRect(room, color);
    // The rim grows dark over a few units, which makes it smooth.
    constexpr int steps = 3;
    Outline inner = OutlineOf(hole, 0, room);
    for (int i = 1; i <= steps; ++i) {
        Outline outer = OutlineOf(hole, static_cast<float>(i), room);
        // The three rings get 1/4, 2/4 and 3/4 of the colour's alpha, and the sheet beyond them
        // gets all of it.
        AddRing(list, inner, outer, color.WithAlpha(color.a * static_cast<float>(i) / (steps + 1)));
        inner = outer;
    }
    AddRing(list, inner, CornersOf(room), color);
}

}
