#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Component.h"

namespace Config {
struct TableGuide;
}

namespace Game {

// The hole in the tutorial's mask, in the space of the mask's node.
struct GuideMaskData {
    Vec2 center, size;
    float radius = 0.1f;  // of the corners
    void Rest() { *this = {}; }
};

// Dims the screen around a step's target, and lets only touches inside the hole through. It sits on the tutorial
// window's node and follows a moving target ten times a second, unless it is disabled.
class GuideMask : public Component, public TouchFilter {
public:
    static constexpr float MIN_RADIUS = 15;

    void SetConfig(const Config::TableGuide* row, std::string targetParam);
    void UpdateCenterAndRange();
    void LightUp(const Rect& area);  // for a step without a target: cuts a hole that lets no touch through
    void PlayOpening();              // the dimming fades in while the hole closes in on the target

    const GuideMaskData& Hole() const { return hole; }
    float GetRadius() const { return clickRadius; }  // the longer side of the hole, or of the target without one
    Rect AreaOf(const Node& target) const;           // in the space of this node
    Vec2 WordToCanvasPos(Vec2 screenPoint) const;
    bool IsRaycastLocationValid(Vec2 screenPoint) const;  // true if the mask captures a touch there
    bool Catches(Vec2 screenPoint) const override { return IsRaycastLocationValid(screenPoint); }

    void OnCreate() override;
    void OnFrame() override;

private:
    void Draw();

    const Config::TableGuide* config = nullptr;
    std::string targetParam;
    GuideMaskData hole;
    Vec2 targetCenter;
    bool hasTarget = false, hasTopLayers = false;
    float clickRadius = MIN_RADIUS;
    float opened = 1;  // progress of the opening, 0 to 1
    double nextUpdate = 0;
};

}
