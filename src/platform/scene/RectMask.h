#pragma once
// Clips drawing and hit tests of its subtree to the node's rectangle. Masks can be nested. A rotated mask clips to its
// axis-aligned bounds.
#include "platform/scene/Component.h"

namespace Platform {

class RectMask : public Component {
public:
    static constexpr auto componentKind = ComponentType::Mask;
};

}
