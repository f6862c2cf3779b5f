#pragma once
// The list of visible drawables in drawing order: first the world by layer, order and depth, then the UI by canvas
// order and tree order. Drawing walks it forwards and hit tests walk it backwards.
#include <span>

#include "platform/core/Math.h"

namespace Platform {

class DrawList;
class Drawable;

struct DrawItem {
    Drawable* drawable = nullptr;
    Affine toScreen;    // from the node's own space to screen pixels
    Affine drawnAt;     // the same, with any Squeeze of its ancestors applied
    Rect clip;          // the intersection of all masks in screen pixels, or the whole screen
    float opacity = 1;  // the product of all canvas groups above it
    float light = 1;    // 0 is black
    bool masked = false;
    bool inWorld = false;        // seen through the world's camera, not part of the interface
    bool catchesTouches = true;  // false if a canvas group above it lets touches through

    // Returns true if the screen point hits an unmasked part of the drawable.
    bool Covers(Vec2 screenPoint) const;
};

class Stage {
public:
    // Returns the current list. Any change to the tree invalidates it, so copy what you need before calling out.
    static std::span<const DrawItem> All();
    static void Draw(DrawList& list);
};

}
