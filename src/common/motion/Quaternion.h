#pragma once
#include "framework/Game.h"
#include "platform/core/Math.h"

namespace Game {

// A rotation in space. Its angles are those of a node: degrees, applied about z, then x, then y.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static Quaternion Euler(Vec3 degrees);
    // Blends along the shorter way; `t` is clamped to 0..1.
    static Quaternion Lerp(Quaternion from, Quaternion to, float t);

    Vec3 Angles() const;
    Quaternion operator*(Quaternion first) const;  // applies `first`, then this one
    Vec3 operator*(Vec3 point) const;
};

}
