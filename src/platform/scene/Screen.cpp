/*
 * Holds the size, density and safe area of the display in file-level variables and derives the
 * interface scale from them. A change of size or canvas width marks the tree dirty, passes the new
 * scale to the assets and then raises Changed, so its callbacks see values that already agree. The
 * free functions convert points through a camera's view and build on one another, with
 * ScreenToLocal going by way of world space.
 */
#include "platform/scene/Screen.h"

#include "platform/assets/Assets.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Node.h"
#include "platform/scene/Tree.h"

namespace Platform {

namespace {

float canvasWidth = 768;
int width = 768, height = 1366;
float dpi = 160;
// Insets from the edges in pixels rather than a rectangle, so that they still apply after a
// resize.
struct {
    float left = 0, right = 0, top = 0, bottom = 0;
} unsafe;

}

int Screen::Width() {
    return width;
}
int Screen::Height() {
    return height;
}
float Screen::Dpi() {
    return dpi;
}
// On 1536 by 2048 pixels the scale is 2 and the canvas is 768 by 1024 units.
float Screen::PixelsPerUnit() {
    return width / canvasWidth;
}
Vec2 Screen::CanvasSize() {
    return {canvasWidth, canvasWidth * height / width};
}
bool Screen::IsPortrait() {
    return height >= width;
}

Rect Screen::SafeArea() {
    Rect all{0, 0, static_cast<float>(width), static_cast<float>(height)};
    return all.Intersect(
        {unsafe.left, unsafe.bottom, width - unsafe.left - unsafe.right, height - unsafe.top - unsafe.bottom});
}

CallbackList<>& Screen::Changed() {
    static CallbackList<> changed;
    return changed;
}

void Screen::SetSize(int newWidth, int newHeight) {
    // The width is a divisor here, so it may not drop to 0.
    newWidth = std::max(newWidth, 1), newHeight = std::max(newHeight, 1);
    if (newWidth == width && newHeight == height) return;
    width = newWidth, height = newHeight;
    Tree::MarkDirty();
    Assets::SetPixelsPerUnit(PixelsPerUnit());
    Changed().Raise();
}

void Screen::SetCanvasWidth(float units) {
    if (units <= 0 || units == canvasWidth) return;
    canvasWidth = units;
    Tree::MarkDirty();
    Assets::SetPixelsPerUnit(PixelsPerUnit());
    Changed().Raise();
}

void Screen::SetSafeArea(Rect pixels) {
    if (pixels == SafeArea()) return;
    // On a screen 1366 high, a rectangle with its top at 1300 gives a top inset of 66.
    unsafe = {pixels.x, width - pixels.Right(), height - pixels.Top(), pixels.y};
    Changed().Raise();
}

void Screen::SetDpi(float value) {
    dpi = value;
}

// Conversions.

Vec2 WorldToScreen(Vec3 world, const Camera* camera) {
    return Camera::ViewOf(camera).Apply(world.XY());
}
Vec3 ScreenToWorld(Vec2 pixels, const Camera* camera) {
    return Camera::ViewOf(camera).Inverse().Apply(pixels);
}

Vec2 WorldToViewport(Vec3 world, const Camera* camera) {
    Vec2 pixels = WorldToScreen(world, camera);
    return {pixels.x / static_cast<float>(width), pixels.y / static_cast<float>(height)};
}

Vec3 ViewportToWorld(Vec2 shares, const Camera* camera) {
    return ScreenToWorld({shares.x * static_cast<float>(width), shares.y * static_cast<float>(height)}, camera);
}

Vec2 ScreenToLocal(Vec2 pixels, const Node& rectangle, const Camera* camera) {
    return rectangle.WorldAffine().Inverse().Apply(ScreenToWorld(pixels, camera).XY());
}

bool RectContainsScreenPoint(const Node& rectangle, Vec2 pixels, const Camera* camera) {
    return rectangle.LocalRect().Contains(ScreenToLocal(pixels, rectangle, camera));
}

}
