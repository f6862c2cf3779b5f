/*
 * Marks a node dirty when its canvas order changes, and fits the root canvas to the screen on
 * creation and whenever the screen reports a change.
 */
#include "platform/scene/Canvas.h"

#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Platform {

void Canvas::SetOrder(int value) {
    if (order == value) return;
    order = value;
    GetNode().MarkDirty();
}

void ScreenCanvas::OnCreate() {
    Fit();
    Screen::Changed().Add(Callback<>(this, &ScreenCanvas::Fit));
}

void ScreenCanvas::OnDestroy() {
    Screen::Changed().Remove(Callback<>(this, &ScreenCanvas::Fit));
}

void ScreenCanvas::Fit() {
    RectPlacement place;
    place.sizeDelta = Screen::CanvasSize();
    GetNode().SetPlacement(place);
    // The scale turns layout units into world units: at 100 to a unit, 1000 span 10.
    GetNode().SetLocalScale(1 / Screen::unitsPerWorldUnit);
}

}

template const Platform::ComponentType& Platform::TypeOf<Platform::Canvas>();

template const Platform::ComponentType& Platform::TypeOf<Platform::ScreenCanvas>();
