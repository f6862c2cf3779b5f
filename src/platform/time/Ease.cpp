#include "platform/time/Ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Platform {

namespace {

constexpr float pi = std::numbers::pi_v<float>;

// The "in" curve of each family, in the order of the enumeration. The other two follow from it: "out" is "in" turned
// round, "in-out" is half of each.
using Curve = float (*)(float);
constexpr Curve families[] = {
    [](float t) { return 1 - std::cos(t * pi / 2); },
    [](float t) { return t * t; },
    [](float t) { return t * t * t; },
    [](float t) { return t * t * t * t; },
    [](float t) { return std::exp2(10 * (t - 1)); },
    [](float t) { return t * t * (2.70158f * t - 1.70158f); },
    [](float t) { return -std::exp2(-10 * (1 - t)) * std::sin((1 - t - 0.075f) * (2 * pi) / 0.3f); },
};
static_assert(static_cast<int>(Ease::Snap) == 1 + 3 * std::size(families));

constexpr std::string_view names[] = {"Linear",     "InSine",    "OutSine",    "InOutSine",    "InQuad",  "OutQuad",
                                      "InOutQuad",  "InCubic",   "OutCubic",   "InOutCubic",   "InQuart", "OutQuart",
                                      "InOutQuart", "InExpo",    "OutExpo",    "InOutExpo",    "InBack",  "OutBack",
                                      "InOutBack",  "InElastic", "OutElastic", "InOutElastic", "Snap"};
static_assert(static_cast<size_t>(Ease::Snap) + 1 == std::size(names));

}

float Evaluate(Ease ease, float t) {
    if (ease == Ease::Linear) return t;
    if (ease >= Ease::Snap) return t < 1 ? 0.f : 1.f;
    int index = static_cast<int>(ease) - 1;
    Curve in = families[index / 3];
    switch (index % 3) {
        case 0: return in(t);
        case 1: return 1 - in(1 - t);
        default: return t <= 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
    }
}

std::optional<Ease> FindEase(std::string_view name) {
    auto found = std::find(std::begin(names), std::end(names), name);
    if (found == std::end(names)) return std::nullopt;
    return static_cast<Ease>(found - std::begin(names));
}

float Evaluate(const std::vector<CurveKey>& curve, float time) {
    if (curve.empty()) return 0;
    if (time <= curve.front().time) return curve.front().value;
    if (time >= curve.back().time) return curve.back().value;
    auto next =
        std::upper_bound(curve.begin(), curve.end(), time, [](float t, const CurveKey& key) { return t < key.time; });
    const CurveKey &a = next[-1], &b = *next;
    float length = b.time - a.time, t = (time - a.time) / length, u = 1 - t;
    return a.value * (1 + 2 * t) * u * u + b.value * (3 - 2 * t) * t * t +
           length * t * u * (a.outTangent * u - b.inTangent * t);
}

}
