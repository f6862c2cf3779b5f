#pragma once
#include "platform/draw/WorldRenderer.h"

namespace Platform {

// Returns the z of something whose foot is at that height of the world. What stands higher up is farther back.
constexpr float DepthOfFoot(float y) {
    return y * 0.57735f;
}

// Draws a sprite at its natural size with its pivot at the node. Hit tests use its outline if it has one, otherwise its
// rectangle.
class WorldSprite : public WorldRenderer {
public:
    Rect LocalBounds() const override;
    bool Covers(Vec2 local) const override;
    void Draw(DrawList& list) override;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Platform::WorldSprite>();
