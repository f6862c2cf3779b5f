#include "ui/windows/UIRoot.h"

#include <cmath>

#include "common/view/ScreenShape.h"
#include "common/view/ShieldButtonOnClick.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/views/FitScreen.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ControlPressed.h"
#include "platform/widgets/Image.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

Ref<UIRoot> instance;

Node* FullScreen(std::string name, Node* parent) {
    Node* node = Node::Create(std::move(name), parent);
    node->SetAnchors({0, 0}, {1, 1});
    node->SetOffsets({0, 0}, {0, 0});
    return node;
}

}

UIRoot& UIRoot::Instance() {
    if (!instance) Node::Create("UIRoot", &Node::Root())->Attach<UIRoot>();
    return *instance;
}

void UIRoot::OnCreate() {
    instance = this;
    mRootCanvas = &GetNode();
    mRootCanvas->Attach<ScreenCanvas>();
    mWorldUIRoot = FullScreen("WorldUIRoot", mRootCanvas);
    worldCanvasGroup = mWorldUIRoot->Attach<CanvasGroup>();
    mWorldUIRoot->Attach<FitScreen>();  // signs over the world keep the size of the home screen's buttons
    mUIRoot = FullScreen("Windows", mRootCanvas);
    mGuideRoot = FullScreen("GuideRoot", mRootCanvas);
    mGuideRoot->Attach<Canvas>()->SetOrder(5000);
    touchBlock = FullScreen("TouchBlock", mRootCanvas);
    touchBlock->Attach<Canvas>()->SetOrder(20000);
    touchBlock->Attach<Image>()->drawsNothing = true;
    touchBlock->SetActive(false);
    ControlPressed().Add({this, [this](Node& control) {
                              const Button* button = control.Get<Button>();
                              pressSound.emplace(!button || button->showsPress);
                          }});
    ControlAnswered().Add({this, [this] { pressSound.reset(); }});
}

Node* UIRoot::LoadView(const std::string& windowName) {
    auto find = [&](const std::string& name) -> Node* {
        // Some paths include "Prefabs/" themselves. The views in Loading/ ship with the program and are the fallback.
        for (const char* folder : {"Prefabs/", "", "Prefabs/Loading/"})
            if (Node* view = Views::TryCreate(folder + name, mUIRoot)) return view;
        return nullptr;
    };
    // A true 16:10 screen has room for the merge screen as it is on phones.
    bool wantsTablet = ScreenShape::IsLE_16_10() && !(windowName == UINameConst::MergeMain &&
                                                      std::abs(ScreenShape::GetScreenRatio() - 1.6f) < 0.001f);
    Node* view = wantsTablet ? find(windowName + "_Pad") : nullptr;
    return view ? view : find(windowName);
}

UIWindow* UIRoot::CreateWindow(const std::string& windowName) {
    Node* view = LoadView(windowName);
    if (!view) {
        Log::Error("{0}.CreateWindow, cannot find window resource : {1}", "UIRoot", windowName);
        return nullptr;
    }
    view->EnsureCreated();
    const ComponentType* type = UIManager::Instance().FindWindowClass(windowName);
    auto* window = type ? dynamic_cast<UIWindow*>(view->Attach(*type)) : nullptr;
    if (!window) {
        Log::Error("Cant find UIWindow: {0}, check the name or remove any outter namespace.",
                   windowName.substr(windowName.rfind('/') + 1) + "Controller");
        view->Destroy();
        return nullptr;
    }
    // One that fits itself to the screen has found its scale already.
    if (windowName.find("UIPopup") != std::string::npos && !view->Get<FitScreen>()) ScreenShape::FitPopUp(*view);
    for (Button* button : view->GetInChildren<Button>()) button->GetNode().Require<ShieldButtonOnClick>();
    return window;
}

bool UIRoot::EnableEventSystem() {
    return Input::IsOn();
}
void UIRoot::SetEnableEventSystem(bool on) {
    Input::SetOn(on);
}

void UIRoot::EnableTouch(bool on) {
    auto* group = mRootCanvas->Require<CanvasGroup>();
    group->SetInteractable(on);
    group->SetCatchesTouches(on);
}

void UIRoot::AddTouchBlock() {
    touchBlock->SetActive(true);
}
void UIRoot::RemoveTouchBlock() {
    touchBlock->SetActive(false);
}
bool UIRoot::IsInputDisable() const {
    return touchBlock->IsActiveSelf();
}

Vec2 UIRoot::GetScreenCanvasScale() const {
    Vec2 size = mRootCanvas->Size();
    return {static_cast<float>(Screen::Width()) / size.x, static_cast<float>(Screen::Height()) / size.y};
}

void UIRoot::SwitchCanvasScaler(ECanvasScaler scaler) {
    Screen::SetCanvasWidth(scaler == ECanvasScaler::S1334_750 ? 750 : 768);
}

Rect UIRoot::CameraPlanes() {
    Vec3 low = ViewportToWorld({0, 0}), high = ViewportToWorld({1, 1});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Vec2 UIRoot::ScreenToLocal(Vec2 screenPoint) const {
    return Platform::ScreenToLocal(screenPoint, *mRootCanvas);
}

bool UIRoot::IsPointInArea(Vec2 screenPoint, const Node& area) const {
    return RectContainsScreenPoint(area, screenPoint);
}

bool UIRoot::IsTargetCenterInArea(const Node& target, const Node& area) const {
    return IsPointInArea(WorldToScreen(target.Position()), area);
}

Vec2 UIRoot::GetAnchoredPositionRelativeTo(const Node& source, const Node& target) {
    return Platform::ScreenToLocal(WorldToScreen(source.Position()), target);
}

bool UIRoot::FitUIPos(Node* ui, float marginTop, float marginBottom, float marginLeft, float marginRight) const {
    if (!ui) return false;
    Vec3 corners[4];
    ui->GetWorldCorners(corners);
    Vec2 room = mRootCanvas->Size();
    Vec2 size = mRootCanvas->ToLocal(corners[2]).XY() - mRootCanvas->ToLocal(corners[0]).XY();
    Vec3 at = mRootCanvas->ToLocal(ui->Position());
    bool limited = false;
    auto fit = [&](float& place, float half, float marginLow, float marginHigh, float halfSize) {
        float high = half - marginHigh - halfSize, low = -(half - marginLow - halfSize);
        if (place > 0 ? place < high : place > low) return;
        place = place > 0 ? high : low;
        limited = true;
    };
    fit(at.x, room.x / 2, marginLeft, marginRight, size.x / 2);
    fit(at.y, room.y / 2, marginBottom, marginTop, size.y / 2);
    ui->SetPosition(mRootCanvas->ToWorld(at));
    return limited;
}

bool UIRoot::FitUIPos(Node* ui, const Node* safeArea) const {
    if (!safeArea) return FitUIPos(ui, 0, 0, 0, 0);
    Vec3 at = mRootCanvas->ToLocal(safeArea->Position());
    Vec2 difference = safeArea->Size() - mRootCanvas->Size();
    float dw = std::abs(difference.x), dh = std::abs(difference.y);
    bool narrower = dw > 1, lower = dh > 1;
    return FitUIPos(ui, lower ? dh / 2 - at.y : 0, lower ? at.y + dh / 2 : 0, narrower ? at.x + dw / 2 : 0,
                    narrower ? dw / 2 - at.x : 0);
}

}
