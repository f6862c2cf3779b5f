#pragma once
// Clips everything below its node to the node's rectangle; what is clipped is not hit either. Masks may lie in masks.
// A turned mask clips to the upright rectangle around it.
#include "platform/scene/Component.h"

namespace Platform {

class RectMask : public Component {
public:
    static constexpr auto componentKind = ComponentType::Mask;
};

}
