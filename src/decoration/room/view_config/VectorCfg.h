#pragma once
#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/data/Field.h"

namespace Game {

// A vector as the configuration files write it; two-dimensional ones leave out z.
struct VectorCfg {
    Field<float> x{"x"}, y{"y"}, z{"z"};

    Vec3 ToVec3() const { return {x, y, z}; }
    void Set(Vec3 value) { x = value.x, y = value.y, z = value.z; }
};

}
