#pragma once
// Easing functions. They map 0..1 to about 0..1; overshoot is not clamped.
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

// A key of a Hermite curve, with tangents in value per unit of time. Keys are sorted by time, and the curve is constant
// outside them.
struct CurveKey {
    float time, value, inTangent = 0, outTangent = 0;
};
float Evaluate(const std::vector<CurveKey>& curve, float time);

}
