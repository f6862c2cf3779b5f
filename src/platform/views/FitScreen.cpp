#include "platform/views/FitScreen.h"

#include <algorithm>

#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Platform {

void FitScreen::OnCreate() {
    Screen::Changed().Add({this, &FitScreen::Fit});
    Fit();
}

void FitScreen::Fit() {
    Node& node = GetNode();
    Vec2 room = node.Parent() ? node.Parent()->Size() : Screen::CanvasSize();
    float scale = std::min(1.f, room.y / std::max(designHeight, 1.f));
    if (scale <= 0) return;
    node.SetPlacement({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {0, 0}, room / scale});
    node.SetLocalScale(scale);
}

}
