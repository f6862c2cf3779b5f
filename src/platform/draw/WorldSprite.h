#pragma once
#include "platform/draw/WorldRenderer.h"

namespace Platform {

// Draws a sprite at its natural size with its pivot at the node. Hit tests use its outline if it has one, otherwise its
// rectangle.
class WorldSprite : public WorldRenderer {
public:
    Rect LocalBounds() const override;
    bool Covers(Vec2 local) const override;
    void Draw(DrawList& list) override;
};

}
