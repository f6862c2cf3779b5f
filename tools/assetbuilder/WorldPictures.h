#pragma once
// Turns the drawings of a world into atlas entries. A drawing has its foot at 0,0 of its SVG, and the foot becomes the
// sprite's pivot. Nothing is drawn until the atlas is built.
#include <string>
#include <vector>

#include "assetbuilder/AtlasPlan.h"
#include "platform/core/Math.h"

// One drawing at its place in the world, in layout units.
struct Placement {
    const Part* part = nullptr;
    std::string sprite;
    Platform::Vec2 foot;
    float scale = 1, angle = 0, opacity = 1;
    bool flip = false;
    unsigned tint = 0xFFFFFF;
    int layer = 0;

    Platform::Affine ToWorld() const;
    Platform::Rect Bounds() const;
};

// A group "step1", "step2"... of a look. A group "loop-turn" or "swing" inside it becomes a sprite of its own.
struct BuildingStep {
    AtlasPlan::Entry still, turning;  // `turning` has no name when nothing turns
    Platform::Vec2 axle;              // of the turning part, from the foot
    bool swings = false;              // it is a part of a gate, and the axle is its hinge
};

Platform::Rect BoundsAroundFoot(const Part& part);
AtlasPlan::Entry WholeDrawing(const std::string& name, const Part& part);
std::vector<BuildingStep> SplitIntoSteps(const Part& look);
// Flattens many soft, overlapping patches into one small picture whose pivot is the world's origin. The screen then
// blends each pixel once instead of ten times.
AtlasPlan::Entry FlattenSoftPatches(const std::string& name, std::vector<Placement> patches);
