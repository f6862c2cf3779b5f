#pragma once
// Everything that shows now, in the order in which it is drawn: first the world by layer, order and depth, then the
// interface by the order of its canvases and the order in the tree. Drawing goes through it forwards; whoever looks for
// what lies under a finger goes through it backwards.
#include <span>

#include "platform/core/Math.h"

namespace Platform {

class DrawList;
class Drawable;

struct Shown {
    Drawable* drawable = nullptr;
    Affine toScreen;    // from the node's own space to screen pixels
    Affine drawnAt;     // the same, squeezed as the nodes above ask
    Rect clip;          // of all masks around it, screen pixels; the whole screen without one
    float opacity = 1;  // of all groups around it
    float light = 1;    // 0 is black
    bool masked = false;
    bool inWorld = false;        // seen through the world's camera, not part of the interface
    bool catchesTouches = true;  // as far as the groups around it are asked

    // Whether a screen point meets the drawable, and in no masked part.
    bool Covers(Vec2 screenPoint) const;
};

class Stage {
public:
    // Up to date with every change made before the call. Valid until something in the tree changes: callers that let
    // others act meanwhile note down first what they need.
    static std::span<const Shown> All();
    static void Draw(DrawList& list);
};

}
