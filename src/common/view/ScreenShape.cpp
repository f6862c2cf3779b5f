/*
 * Sorts screens by their shape and fits views to them. The shape is width by height, below 1 in
 * portrait; some tests compare that, others the long side by the short one. The notch functions
 * start from TopInset, which BelowNotch turns into layout units, and lower a view's offsets by it.
 */
#include "common/view/ScreenShape.h"

#include <algorithm>

#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/views/FitScreen.h"

namespace Game {

namespace {

float Shape() {
    return static_cast<float>(Screen::Width()) / static_cast<float>(Screen::Height());
}

}

float ScreenShape::GetScreenRatio() {
    return std::max(Shape(), 1 / Shape());
}
bool ScreenShape::IsLE_16_10() {
    return GetScreenRatio() <= 1.605f;
}
bool ScreenShape::IsWideScreenDevice() {
    return Shape() <= 1.5f;
}
bool ScreenShape::IsPad() {
    return Shape() > 0.62f;
}
float ScreenShape::Px2Dp(float px) {
    return px / (Screen::Dpi() / 160);
}
float ScreenShape::Dp2Px(float dp) {
    return Screen::Dpi() / 160 * dp;
}

int ScreenShape::TopInset() {
    // The safe area's top counts from the bottom of the screen: at height 2400, a top of 2310
    // gives 90.
    return static_cast<int>(static_cast<float>(Screen::Height()) - Screen::SafeArea().Top());
}
float ScreenShape::BelowNotch() {
    return static_cast<float>(TopInset()) / Screen::PixelsPerUnit();
}

void ScreenShape::NotchAdapte(Node* view) {
    if (!view || !IsNotch()) return;
    const Vec2 lower{0, BelowNotch()};
    // A view that stretches with its parent gives up height at the top. That overload sets the
    // offset outright, so repeating it changes nothing, while the shift below adds up with each
    // call.
    if (view->AnchorMin().y < view->AnchorMax().y) return NotchAdapte(view, lower.y);
    view->SetOffsets(view->OffsetMin() - lower, view->OffsetMax() - lower);  // it has a height of its own to keep
}

void ScreenShape::NotchAdapte(Node* view, float offsetSet) {
    if (view) view->SetOffsets(view->OffsetMin(), {0, -offsetSet});
}

void ScreenShape::StayBelowCounters(Node& window) {
    auto* fit = window.Get<FitScreen>();
    if (!fit || !IsNotch()) return;
    const float room = window.Size().y * window.LocalScale().y, down = BelowNotch() * window.LocalScale().y;
    // With a room of 1000 and 50 to go down, the design height grows by 1000 / 950. Each call
    // multiplies again, so one call per window is enough.
    fit->designHeight *= room / (room - down);
    fit->Fit();
    Node& root = window.Child("Root");
    // The scale is read again because Fit may have changed it.
    const Vec2 lower{0, down / 2 / window.LocalScale().y};
    root.SetOffsets(root.OffsetMin() - lower, root.OffsetMax() - lower);
}

void ScreenShape::FitPopUp(Node& view) {
    auto fit = [&view] {
        constexpr float onTablets = 0.8f, tallest = 1280;
        const Vec2 room = Screen::CanvasSize();
        const float usual = IsLE_16_10() ? onTablets : 1, scale = std::min(usual, room.y / tallest);
        // On a canvas 960 high the scale is 0.75; 160 more at the top and bottom make 1280, which
        // covers 960 once scaled.
        const Vec2 beyond = scale < usual ? (room / scale - room) / 2 : Vec2{};
        view.SetLocalScale(scale);
        view.SetOffsets(-beyond, beyond);  // still covers it all
    };
    Screen::Changed().Add({&view, fit});
    fit();
}

Node* ScreenShape::GetParObjByPlatform(Node& uiObj, const char* objNamePad, const char* objName) {
    Node* pad = uiObj.Find(objNamePad);
    Node* phone = uiObj.Find(objName);
    if (pad) pad->SetActive(IsLE_16_10());
    if (phone) phone->SetActive(!IsLE_16_10());
    // Gives null if the suitable child is missing, even if the other one exists.
    return IsLE_16_10() ? pad : phone;
}

}
