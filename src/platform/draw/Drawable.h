#pragma once
// The base of components that are seen: images, texts, world sprites, particles.
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Platform {

class DrawList;

class Drawable : public Component {
public:
    static constexpr auto componentKind = ComponentType::Seen;
    // Called for active nodes in drawing order, with the list's placement and tint set to this node's.
    virtual void Draw(DrawList& list) = 0;

    Color GetColor() const { return color; }
    void SetColor(Color value);  // an equal one costs a comparison
    float Alpha() const { return color.a; }
    void SetAlpha(float value) { SetColor(color.WithAlpha(value)); }

    // In the world: the higher layer is in front, then the higher order, then what is nearer (a smaller z). In the
    // interface the order is added to that of the canvas, and so follows it.
    int WorldLayer() const { return worldLayer; }
    int WorldOrder() const { return worldOrder; }
    void SetWorldOrder(int layer, int order);

    // The room it asks for inside a layout group, in layout units.
    virtual Vec2 PreferredSize(float /*maxWidth*/ = 0) const { return {}; }  // 0: as wide as it likes

    // Whether touches that meet it end here. Pictures say yes when they are made.
    bool catchesTouches = false;
    // Whether a point of the node's own space meets it: when it lies in the node's rectangle, unless it has a shape.
    virtual bool Covers(Vec2 local) const;

protected:
    void Touch();  // looks different now
    void PreferredSizeChanged();
    Color color;

private:
    int worldLayer = 0, worldOrder = 0;
};

}
