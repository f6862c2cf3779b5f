#pragma once
// The easing curves of AutoMotion. They are the curves of the tweens, as values that can be called and passed around.
#include <concepts>
#include <functional>
#include <utility>

namespace Game::Motion {

enum class EaseType : int {
    Linear,
    QuadIn,
    QuadOut,
    QuadInOut,
    CubeIn,
    CubeOut,
    CubeInOut,
    BackIn,
    BackOut,
    BackInOut,
    ExpoIn,
    ExpoOut,
    ExpoInOut,
    SineIn,
    SineOut,
    SineInOut,
    ElasticIn,
    ElasticOut,
    ElasticInOut,
    Snap
};

// One of the named curves, or a function of your own. An unknown type is linear.
class Easer {
public:
    Easer(EaseType type = EaseType::Linear);
    template <std::invocable<float> Curve>
    requires(!std::same_as<Curve, Easer>) Easer(Curve own) : curve(std::move(own)) {}

    float operator()(float t) const { return curve(t); }

private:
    std::function<float(float)> curve;
};

namespace Ease {
using enum EaseType;
inline Easer FromType(EaseType type) {
    return type;
}
}

}
