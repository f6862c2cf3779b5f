#pragma once
#include "platform/scene/Component.h"

namespace Platform {

// Draws its node and everything below smaller or larger around the node's middle, and darker. Only the picture changes:
// code and touches find it all where it was.
class Squeeze : public Component {
public:
    static constexpr auto componentKind = ComponentType::Squeezed;
    float Scale() const { return scale; }
    float Light() const { return light; }
    void Set(float newScale, float newLight);

private:
    float scale = 1, light = 1;
};

}
