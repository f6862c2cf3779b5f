#pragma once
// How a change runs over its time: 0 to 1 in, about 0 to 1 out; overshoot is not clamped.
#include <vector>

namespace Platform {

enum class Ease {
    Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart,
    InExpo, OutExpo, InOutExpo, InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, Default = OutQuad
};
float Evaluate(Ease ease, float share);

// A curve through keys with tangents.
struct CurveKey { float time, value, inTangent = 0, outTangent = 0; };
float Evaluate(const std::vector<CurveKey>& curve, float time);

}
