/*
 * Holds the sprite, material and light of an image and marks it dirty only on a real change.
 * `shown` is derived from sprite and material, so both of their setters must recompute it.
 */
#include "platform/draw/WorldRenderer.h"

#include "platform/scene/Node.h"

namespace Platform {

void WorldRenderer::SetSprite(SpritePtr value) {
    if (value == sprite) return;
    sprite = std::move(value);
    shown = ApplyMaterial(sprite, material);
    MarkDirty();
}

void WorldRenderer::SetMaterial(MaterialPtr value) {
    if (value == material) return;
    material = std::move(value);
    shown = ApplyMaterial(sprite, material);
    MarkDirty();
}

void WorldRenderer::SetLight(float value) {
    if (value == light) return;
    light = value;
    MarkDirty();
}

Rect WorldRenderer::WorldBounds() const {
    return GetNode().WorldAffine().Bounds(LocalBounds());
}

}
