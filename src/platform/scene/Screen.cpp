#include "platform/scene/Screen.h"

namespace Platform {

namespace {

constexpr float canvasWidth = 768;

int width = 768, height = 1366;
float dpi = 160;
struct {
    float left = 0, right = 0, top = 0, bottom = 0;
} unsafe;

}

int Screen::Width() { return width; }
int Screen::Height() { return height; }
float Screen::Dpi() { return dpi; }
float Screen::PixelsPerUnit() { return width / canvasWidth; }
Vec2 Screen::CanvasSize() { return {canvasWidth, canvasWidth * height / width}; }
bool Screen::IsPortrait() { return height >= width; }

Rect Screen::SafeArea() {
    Rect all{0, 0, static_cast<float>(width), static_cast<float>(height)};
    return all.Intersect({unsafe.left, unsafe.bottom, width - unsafe.left - unsafe.right, height - unsafe.top - unsafe.bottom});
}

CallbackList<>& Screen::Changed() {
    static CallbackList<> changed;
    return changed;
}

void Screen::SetSize(int newWidth, int newHeight) {
    newWidth = std::max(newWidth, 1), newHeight = std::max(newHeight, 1);
    if (newWidth == width && newHeight == height) return;
    width = newWidth, height = newHeight;
    Changed().Raise();
}

void Screen::SetSafeArea(Rect pixels) {
    if (pixels == SafeArea()) return;
    unsafe = {pixels.x, width - pixels.Right(), height - pixels.Top(), pixels.y};
    Changed().Raise();
}

void Screen::SetDpi(float value) { dpi = value; }

}
