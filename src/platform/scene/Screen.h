#pragma once
// The display surface. The UI is 768 units wide and its height follows the aspect ratio (1366 on a 9:16 phone, 1024 on
// a 3:4 tablet). Its origin is the centre of the screen.
#include "platform/core/Callback.h"
#include "platform/core/Math.h"

namespace Platform {

class Node;

class Screen {
public:
    static constexpr float unitsPerWorldUnit = 100;  // layout units of the interface
    static int Width();                              // pixels
    static int Height();
    static float Dpi();
    static Rect SafeArea();        // pixels, from the lower left corner
    static Vec2 CanvasSize();      // layout units
    static float PixelsPerUnit();  // of the interface
    static bool IsPortrait();
    static CallbackList<>& Changed();  // size or safe area

    static void SetSize(int width, int height);  // keeps the insets of the safe area
    static void SetCanvasWidth(float units);
    static void SetSafeArea(Rect pixels);
    static void SetDpi(float value);
};

class Camera;
// Coordinate conversions. A null camera means the interface camera. Viewport points are fractions of the screen,
// measured from the lower left corner.
Vec2 WorldToScreen(Vec3 world, const Camera* camera = nullptr);
Vec3 ScreenToWorld(Vec2 pixels, const Camera* camera = nullptr);
Vec2 WorldToViewport(Vec3 world, const Camera* camera = nullptr);
Vec3 ViewportToWorld(Vec2 shares, const Camera* camera = nullptr);
Vec2 ScreenToLocal(Vec2 pixels, const Node& rectangle, const Camera* camera = nullptr);
bool RectContainsScreenPoint(const Node& rectangle, Vec2 pixels, const Camera* camera = nullptr);

}
