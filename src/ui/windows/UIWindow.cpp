#include "ui/windows/UIWindow.h"

#include "common/view/ShieldButtonOnClick.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ClickAnswer.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "platform/widgets/Toggle.h"
#include "services/analytics/GameViewBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/view/PlayAnimation.h"
#include "ui/windows/FirstPresses.h"
#include "ui/windows/TranslateLabels.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/WindowHooks.h"

namespace Game {

UIWindow::UIWindow() = default;
UIWindow::UIWindow(const UIWindow&) = default;
UIWindow::~UIWindow() = default;

void UIWindow::OnCreate() {
    InitCanvas();
    TranslateLabels(GetNode());
    PrivateAwake();
}

void UIWindow::InitCanvas() {
    if (!canvas) canvas = GetNode().Require<Canvas>();
}

void UIWindow::OnShow() {
    if (auto* group = GetNode().Get<CanvasGroup>()) group->SetInteractable(true);
    OnActivateWindow();
}

void UIWindow::OnActivateWindow() {
    After(this, 0.5, [this] { canClickMask = canClickMask || GetNode().IsActive(); });
}

void UIWindow::ShowUI() {
    isOpen = true;
    GetNode().SetActive(true);
}

void UIWindow::OpenWindow(const Value::List& objs) {
    const bool isSurprise = !isOpen && uiWindowLayer >= UIWindowLayer::Normal && !ClickAnswer::IsUnderWay();
    ShowUI();
    if (isSurprise) IgnoreFirstPresses(*this);
    WindowHooks::Instance().opened.Raise(windowName);
    OnOpenWindow(objs);
    OpenWindowAudio();
    GameViewBIManager::OpenView(windowName);
}

void UIWindow::OpenWindowAudio() {
    if (isPlayDefaultAudio) AudioManager::PlaySound("sfx_ui_inferface_open");
}

bool UIWindow::IsInFront() const {
    const std::vector<UIWindow*> shown = UIManager::Instance().ShownWindows();
    return !shown.empty() && shown.back() == this;
}

void UIWindow::CloseWindow(bool destroy) {
    OnCloseWindow(destroy);
    isOpen = false;
    if (destroy) GetNode().Destroy();
    GetNode().SetActive(false);
    GameViewBIManager::CloseView(windowName);
    WindowHooks::Instance().closed.Raise(windowName);
}

void UIWindow::ReloadWindow() {
    if (IsClosing()) return;
    ShowUI();
    OnReloadWindow();
}

void UIWindow::CloseWindowWithinUIMgr(CloseMode mode, const std::function<void()>& callback) {
    if (callback) callback();
    UIManager::Instance().CloseWindow(windowName, mode);
}

void UIWindow::OnCloseClicked() {
    if (!goOn)
        AnimCloseWindow();
    else if (std::exchange(canGoOn, false))
        goOn();
}

// A window whose buttons do nothing keeps the key, too. It is closing, and whatever it leads to is to come, or it has
// just opened by itself and would be gone unread.
bool UIWindow::PressBack() {
    const CanvasGroup& presses = *GetNode().Require<CanvasGroup>();
    return presses.CatchesTouches() && (!presses.IsInteractable() || OnBack());
}

bool UIWindow::OnBack() {
    LeaveAtOnce();
    return true;
}

void UIWindow::ClickUIMask() {
    if (canClickMask && !IsClosing()) LeaveAtOnce();
}

void UIWindow::LeaveAtOnce() {
    Ref<UIWindow> self = this;
    skipsAnimation = true;
    OnCloseClicked();
    if (self) self->skipsAnimation = false;
}

void UIWindow::AnimCloseWindow(Callback<> closeCall, CloseMode mode) {
    if (IsClosing()) return;
    afterClosing = std::move(closeCall);
    if (ClickAnswer::IsUnderWay())
        afterClosing = Unowned([follow = std::move(afterClosing)] {
            const ClickAnswer answer;  // to the press that has closed it
            follow();
        });
    closeMode = mode;
    auto* animator = GetNode().Get<Animator>();
    if (!animator || skipsAnimation || !isOpen) return FinishClosing();
    GetNode().Require<CanvasGroup>()->SetInteractable(false);  // or a quick second press would take or pay again
    closing =
        Start(this, CommonUtils::PlayAnimation(
                        animator, UIAnimationConst::DisAppear, "", [this] { FinishClosing(); }, AnimationSound::Play));
}

void UIWindow::FinishClosing() {
    closing.Stop();
    Callback<> follow = std::exchange(afterClosing, {});
    CloseWindowWithinUIMgr(closeMode);
    follow();
}

Node* UIWindow::FindObj(std::string_view path, const Node* par) const {
    return (par ? par : &GetNode())->Find(path);
}

Node* UIWindow::BindEvent(std::string_view target, const Node* par, ClickAction action) {
    Node* node = FindObj(target, par);
    if (!node) {
        Log::Error("未找到　{0}/{1}", GetNode().Name(), target);
        return nullptr;
    }
    Button* button = node->Get<Button>();
    if (!button) return node;
    button->clicked.Add({this, [node = Ref<Node>(node), action = std::move(action.call)] {
                             if (action && node) action(*node);
                         }});
    return node;
}

Node* UIWindow::BindClick(std::string_view target, ClickAction action, const Node* par) {
    if (Node* node = FindObj(target, par)) {
        if (!node->Get<Button>()) {
            node->Attach<Button>();
            if (!node->Get<Drawable>()) node->Attach<Image>()->drawsNothing = true;
        }
        node->Child<Button>("").clicked.RemoveAll();
    }
    return BindEvent(target, par, std::move(action));
}

void UIWindow::BindGoOn(std::string_view target, std::function<void()> action) {
    goOn = std::move(action);
    auto press = [this] { OnCloseClicked(); };
    CommonUtils::SetShieldButUnEnable(BindClick(target, press));
}

Toggle* UIWindowController::BindValueChange(std::string_view key, std::function<void(bool)> onValueChanged,
                                            const Node* parObj) {
    Toggle* toggle = GetItem<Toggle>(key, parObj);
    toggle->changed.RemoveAll();
    toggle->changed.Add({this, std::move(onValueChanged)});
    return toggle;
}

Node* UIWindowController::GetItem(std::string_view key, const Node* parObj) const {
    if (Node* node = FindObj(key, parObj)) return node;
    if (parObj != &StandInNode())
        Log::Error("GetItem failed, window controller name : {0},  key = {1}", TypeName(), key);
    return &StandInNode();
}

}
