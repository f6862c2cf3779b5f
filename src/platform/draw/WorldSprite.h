#pragma once
#include "platform/draw/WorldRenderer.h"

namespace Platform {

// A sprite in its natural size, with its pivot at the node. Touches meet its outline if it has one, else its rectangle.
class WorldSprite : public WorldRenderer {
public:
    Rect LocalBounds() const override;
    bool Covers(Vec2 local) const override;
    void Draw(DrawList& list) override;
};

}
