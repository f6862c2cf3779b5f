#include "common/view/ScreenShape.h"

#include <algorithm>

#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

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
    return static_cast<int>(static_cast<float>(Screen::Height()) - Screen::SafeArea().Top());
}

void ScreenShape::NotchAdapte(Node* view) {
    int inset = TopInset();
    if (!view || inset == 0) return;
    int down = static_cast<int>(1366.0f / static_cast<float>(Screen::Height()) * static_cast<float>(inset / 2)) + 15;
    const Vec2 lower{0, static_cast<float>(down)};
    if (view->AnchorMin().y < view->AnchorMax().y) return NotchAdapte(view, lower.y);
    view->SetOffsets(view->OffsetMin() - lower, view->OffsetMax() - lower);  // it has a height of its own to keep
}

void ScreenShape::NotchAdapte(Node* view, float offsetSet) {
    if (view) view->SetOffsets(view->OffsetMin(), {0, -offsetSet});
}

Node* ScreenShape::GetParObjByPlatform(Node& uiObj, const char* objNamePad, const char* objName) {
    Node* pad = uiObj.Find(objNamePad);
    Node* phone = uiObj.Find(objName);
    if (pad) pad->SetActive(IsLE_16_10());
    if (phone) phone->SetActive(!IsLE_16_10());
    return IsLE_16_10() ? pad : phone;
}

}
