#pragma once
// A UI layer with its own sorting order. Its descendants are drawn with that order, down to the next nested canvas;
// equal orders fall back to tree order. A canvas can be attached and removed at any time. Nodes that are not under any
// canvas belong to the world.
#include "platform/scene/Component.h"

namespace Platform {

class Canvas : public Component {
public:
    static constexpr auto componentKind = ComponentType::Canvas;
    int Order() const { return order; }
    void SetOrder(int value);

private:
    int order = 0;
};

// The root canvas. It covers the screen and measures in layout units, 100 to a world unit.
class ScreenCanvas : public Canvas {
public:
    void OnCreate() override;
    void OnDestroy() override;
    void Fit();
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Platform::Canvas>();

extern template const Platform::ComponentType& Platform::TypeOf<Platform::ScreenCanvas>();
