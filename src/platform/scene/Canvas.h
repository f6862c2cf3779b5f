#pragma once
// A sheet of the interface with its own place in the drawing order. Everything below it is drawn with its order, up to
// nodes that have a canvas of their own; equal orders fall back to the order in the tree. A canvas can be attached and
// removed at any time: without one a node is part of the sheet above. What lies below no canvas belongs to the world.
#include "platform/scene/Component.h"

namespace Platform {

class Canvas : public Component {
public:
    static constexpr auto componentKind = ComponentType::Sheet;
    int Order() const { return order; }
    void SetOrder(int value);

private:
    int order = 0;
};

// The bottommost sheet, which holds all others: it covers the screen, in layout units of which 100 are 1 world unit.
class ScreenCanvas : public Canvas {
public:
    void OnCreate() override;
    void OnDestroy() override;
    void Fit();
};

}
