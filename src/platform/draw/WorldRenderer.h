#pragma once
// The base of images in world space, where 100 layout units of a sprite are one world unit. The node positions it and
// SetWorldOrder sorts it.
#include "platform/draw/Drawable.h"
#include "platform/draw/Material.h"

namespace Platform {

class WorldRenderer : public Drawable {
public:
    const SpritePtr& GetSprite() const { return sprite; }
    void SetSprite(SpritePtr value);
    const MaterialPtr& GetMaterial() const { return material; }
    void SetMaterial(MaterialPtr value);
    // Multiplies the brightness. Only sprites can become brighter than their picture.
    void SetLight(float value);

    virtual Rect LocalBounds() const = 0;  // in the node's own space
    Rect WorldBounds() const;              // axis-aligned

protected:
    const SpritePtr& Shown() const { return shown; }
    Color Tint() const { return (material ? color * material->Tint() : color) * Color{light, light, light}; }
    float light = 1;

private:
    SpritePtr sprite, shown;  // shown: with the material applied
    MaterialPtr material;
};

}
