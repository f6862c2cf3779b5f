#pragma once
// A picture that stands in the world, not in the interface: 100 of its layout units are one world unit. Its node says
// where it stands, SetWorldOrder what it stands in front of.
#include "platform/draw/Drawable.h"
#include "platform/draw/Material.h"

namespace Platform {

class WorldRenderer : public Drawable {
public:
    const SpritePtr& GetSprite() const { return sprite; }
    void SetSprite(SpritePtr value);
    const MaterialPtr& GetMaterial() const { return material; }
    void SetMaterial(MaterialPtr value);

    virtual Rect LocalBounds() const = 0;  // in the node's own space
    Rect WorldBounds() const;              // upright, around the turned picture

protected:
    const SpritePtr& Shown() const { return shown; }
    Color Tint() const { return material ? color * material->Tint() : color; }

private:
    SpritePtr sprite, shown;  // shown: with the material applied
    MaterialPtr material;
};

}
