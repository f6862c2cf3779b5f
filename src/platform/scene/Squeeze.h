#pragma once
#include "platform/scene/Component.h"

namespace Platform {

// Scales and darkens a subtree around the node's centre, for press feedback. It affects drawing only: transforms and
// hit tests stay as they are.
class Squeeze : public Component {
public:
    static constexpr auto componentKind = ComponentType::Squeeze;
    float Scale() const { return scale; }
    float Light() const { return light; }
    void Set(float newScale, float newLight);

private:
    float scale = 1, light = 1;
};

}
