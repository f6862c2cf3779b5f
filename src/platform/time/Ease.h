#pragma once
// How a change runs over its time: 0 to 1 in, about 0 to 1 out; overshoot is not clamped.
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace Platform {

// Snap stays at 0 until the end.
enum class Ease : uint8_t {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InExpo,
    OutExpo,
    InOutExpo,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    Snap,
    Default = OutQuad
};
float Evaluate(Ease ease, float share);
std::optional<Ease> FindEase(std::string_view name);  // "OutBack"

// A curve through keys with tangents (value per unit of time), in order of time; flat before the first and after the
// last.
struct CurveKey {
    float time, value, inTangent = 0, outTangent = 0;
};
float Evaluate(const std::vector<CurveKey>& curve, float time);

}
