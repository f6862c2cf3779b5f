#pragma once
#include <vector>

#include "platform/core/Math.h"

namespace Platform {

// A path through points, sampled at constant speed.
class Path {
public:
    // With `smooth` the path is a Catmull-Rom spline with 10 samples per segment.
    Path(std::vector<Vec3> through, bool smooth);
    Vec3 At(float share) const;  // clamped to 0..1

private:
    std::vector<Vec3> points;
    std::vector<float> distances;  // from the first point
};

}
