#pragma once
// The base of visible components: images, texts, world sprites, particles.
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Platform {

class DrawList;

class Drawable : public Component {
public:
    static constexpr auto componentKind = ComponentType::Drawable;
    // Called for active nodes in drawing order, with the list's placement and tint set to this node's.
    virtual void Draw(DrawList& list) = 0;

    Color GetColor() const { return color; }
    void SetColor(Color value);  // does nothing if the colour is unchanged
    float Alpha() const { return color.a; }
    void SetAlpha(float value) { SetColor(color.WithAlpha(value)); }

    // Sorting. In the world, drawables sort by layer, then order, then depth (a smaller z is nearer). In the UI the
    // order is added to the canvas order.
    int WorldLayer() const { return worldLayer; }
    int WorldOrder() const { return worldOrder; }
    void SetWorldOrder(int layer, int order);

    // Returns the size it asks of a layout group, in layout units.
    virtual Vec2 PreferredSize(float /*maxWidth*/ = 0) const { return {}; }  // 0 means no limit

    // Makes it a hit target. Images set this by default.
    bool catchesTouches = false;
    // Tests a point in local space. The default tests against the node's rectangle.
    virtual bool Covers(Vec2 local) const;

protected:
    void MarkDirty();  // requests a redraw
    void PreferredSizeChanged();
    Color color;

private:
    int worldLayer = 0, worldOrder = 0;
};

}
