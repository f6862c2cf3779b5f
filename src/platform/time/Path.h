#pragma once
#include <vector>

#include "platform/core/Math.h"

namespace Platform {

// A line through points that is walked at an even speed.
class Path {
public:
    // Smooth: a Catmull-Rom curve in 10 pieces a segment.
    Path(std::vector<Vec3> through, bool smooth);
    Vec3 At(float share) const;  // clamped to 0..1

private:
    std::vector<Vec3> points;
    std::vector<float> distances;  // from the first point
};

}
