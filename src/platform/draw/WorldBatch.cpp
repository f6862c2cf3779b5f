/*
 * Bakes placed sprites into quads in layout units and draws those that may be visible. Add fixes
 * each piece's corners and box once and grows a common box, so that Draw can reject the whole
 * batch first and single pieces after it.
 */
#include "platform/draw/WorldBatch.h"

#include "platform/draw/DrawList.h"
#include "platform/scene/Screen.h"

namespace Platform {

void WorldBatch::Add(SpritePtr sprite, const Affine& place, Color tint) {
    Vec2 size = sprite->size;
    // The pivot is a fraction of the size: a 100 by 50 sprite with its pivot at (0.5, 0) starts at
    // (-50, 0).
    Rect own{-sprite->pivot.x * size.x, -sprite->pivot.y * size.y, size.x, size.y}, placed = place.Bounds(own);
    if (pieces.empty()) bounds = placed;
    Vec2 low{std::min(bounds.x, placed.x), std::min(bounds.y, placed.y)};
    bounds = {low.x, low.y, std::max(bounds.Right(), placed.Right()) - low.x,
              std::max(bounds.Top(), placed.Top()) - low.y};
    pieces.push_back({std::move(sprite),
                      {place.Apply({own.x, own.y}), place.Apply({own.x, own.Top()}),
                       place.Apply({own.Right(), own.Top()}), place.Apply({own.Right(), own.y})},
                      placed,
                      tint});
    MarkDirty();
}

Rect WorldBatch::LocalBounds() const {
    constexpr float Unit = 1 / Screen::unitsPerWorldUnit;
    return Affine{Unit, 0, 0, Unit}.Bounds(bounds);
}

void WorldBatch::Draw(DrawList& list) {
    static constexpr Vec2 Texels[] = {{0, 1}, {0, 0}, {1, 0}, {1, 1}};
    static constexpr uint16_t Triangles[] = {0, 1, 2, 0, 2, 3};
    constexpr float Unit = 1 / Screen::unitsPerWorldUnit;
    const Affine outer = list.Placement(), toScreen = outer * Affine{Unit, 0, 0, Unit};
    // Culling compares boxes in layout units, so the screen is taken back through the inverse
    // placement once instead of moving every piece.
    const Rect visible = toScreen.Inverse().Bounds({0, 0, float(Screen::Width()), float(Screen::Height())});
    if (!bounds.Overlaps(visible)) return;
    const Color tint = Tint();
    list.SetPlacement(toScreen);
    for (const Piece& piece : pieces)
        if (piece.bounds.Overlaps(visible))
            list.AddMesh(*piece.sprite, piece.corners, Texels, Triangles, tint * piece.color);
    list.SetPlacement(outer);
}

}
