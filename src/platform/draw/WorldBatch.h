#pragma once
#include <array>
#include <vector>

#include "platform/draw/WorldRenderer.h"

namespace Platform {

// Draws many fixed sprites in their order without a node for each: the tiles and paths of a landscape. It skips those
// that are off screen, and sprites that share an edge meet without a seam.
class WorldBatch : public WorldRenderer {
public:
    struct Piece {
        SpritePtr sprite;
        std::array<Vec2, 4> corners;  // layout units around the node, from the lower left by way of the upper left
        Rect bounds;
        Color color;
    };
    // `place` moves the sprite's pivot, in layout units.
    void Add(SpritePtr sprite, const Affine& place, Color tint);

    Rect LocalBounds() const override;
    void Draw(DrawList& list) override;

private:
    std::vector<Piece> pieces;
    Rect bounds;
};

}
