#pragma once
#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/scene/Screen.h"

namespace Game {

// Answers where on the screen the room is drawn. It always has the whole screen.
struct RoomView {
    enum class ScreenAspect { Pad, Normal, Long };

    static ScreenAspect GetScreenAspect() {
        Vec2 size = GetViewportRectSize();
        return !Screen::IsPortrait() && size.x / size.y < 16.f / 9 ? ScreenAspect::Pad : ScreenAspect::Normal;
    }

    // In pixels.
    static Vec2 GetViewportRectSize() {
        return {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    }
    static Vec2 GetViewportPosition() { return {}; }
    static int CalculateDecorationBottomScreenHeight() { return 0; }

    // In shares of the screen.
    static Rect GetNormalizedViewportRect() { return {0, 0, 1, 1}; }
    static Rect GetBluePrintNormalizedViewportRect() { return {0, 0, 1, 1}; }
    static Vec2 GetNormalizedPosition(Vec2 screenPos) {
        Vec2 size = GetViewportRectSize();
        return {screenPos.x / size.x, screenPos.y / size.y};
    }
};

}
