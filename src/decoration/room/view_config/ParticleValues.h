#pragma once
// The values of particle settings as variants write them. Lengths are layout units and angles are degrees. Keys are
// spread evenly over a particle's life.
#include <string>
#include <vector>

#include "decoration/room/view_config/VectorCfg.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"

namespace Game {

// A number, a range or a curve. Modes with one value use the fields that end in Max.
struct ParticleCurve {
    enum Mode : int { Constant, OneCurve, TwoCurves, TwoConstants };
    Field<int> mode{"mode"};
    Field<float> curveMultiplier{"curveMultiplier"};
    Field<std::vector<float>> curveMin{"m_CurveMin"}, curveMax{"m_CurveMax"};
    Field<float> constantMin{"m_ConstantMin"}, constantMax{"m_ConstantMax"};
};

struct ParticleColor {
    Field<float> r{"r"}, g{"g"}, b{"b"}, a{"a"};
};

// A colour, a choice of colours or a gradient.
struct ParticleGradient {
    enum Mode : int { OneColor, OneGradient, TwoColors, TwoGradients, RandomColor };
    Field<int> mode{"mode"};
    Field<std::vector<ParticleColor>> gradientMin{"m_GradientMin"}, gradientMax{"m_GradientMax"};
    Field<ParticleColor> colorMin{"m_ColorMin"}, colorMax{"m_ColorMax"};
};

struct PSBurst {
    Field<float> time{"time"};
    Field<ParticleCurve> count{"count"};
    Field<int> cycleCount{"cycleCount"};
    Field<float> repeatInterval{"repeatInterval"};
    Field<float> probability{"probability"};
};

// Returns a string's content, and the JSON text of anything else.
inline std::string JsonTextOf(const JsonValue& token) {
    return token.GetKind() == JsonValue::Kind::Text ? token.As<std::string>() : WriteJson(token);
}

template <class T>
JsonValue ToJsonValue(const T& value) {
    JsonValue json;
    return ReadJson(WriteJson(value), json) ? json : JsonValue();
}

template <class T>
T FromJsonValue(const JsonValue& json) {
    T value{};
    return ReadJson(JsonTextOf(json), value) ? value : T{};
}

}
