#pragma once
// The base of every window. A window class finds its widgets in PrivateAwake, reads its arguments in OnOpenWindow, and
// is registered beside its path:
//
//   class UIPopupDailyController : public UIWindowController {
//   public:
//       void PrivateAwake() override { BindClick("Root/Close", [this](Node&) { AnimCloseWindow(); }); }
//       void OnOpenWindow(const Value::List& objs) override { ... }
//   };
//   UIManager::AddWindowClass<UIPopupDailyController>(UINameConst::UIPopupDaily);
#include <functional>
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "platform/core/Log.h"
#include "platform/core/Value.h"
#include "platform/scene/Component.h"
#include "platform/scene/StandIn.h"
#include "platform/time/Routine.h"
#include "ui/windows/UIWindowTypes.h"

namespace Platform {
class Canvas;
}

namespace Game {

namespace UIAnimationConst {
inline constexpr const char* Appear = "appear";
inline constexpr const char* DisAppear = "disappear";
}

class UIWindow : public Component {
public:
    // Hooks, in the order of a window's life.
    virtual void PrivateAwake() = 0;                           // once: texts are translated, widgets can be found
    virtual void OnActivateWindow();                           // each time the view is shown
    virtual void OnOpenWindow(const Value::List& /*objs*/) {}  // each time it is opened, also when it was open
    virtual void OpenWindowAudio();
    virtual void OnReloadWindow() {}         // it is the top of the stack again
    virtual bool OnBack();                   // the back key; closes by default
    virtual void ClickUIMask();              // a tap beside it; closes by default
    virtual void UpdateCanvasSortOrder() {}  // its place among the windows has changed
    virtual void OnCloseWindow(bool /*destroy*/) {}
    // Plays the closing motion, then closes, then calls. A second call while it runs does nothing.
    virtual void AnimCloseWindow(std::function<void()> closeCall = {}, bool destroy = true);

    const std::string& WindowName() const { return mWindowName; }
    bool IsWindowOpened() const { return mIsOpen; }
    void CloseWindowWithinUIMgr(bool destroy = false, const std::function<void()>& callback = {});

    Canvas* GetCanvas() const { return canvas.Get(); }
    void InitCanvas();

    // Widgets by path, from the window's node or from `par`.
    Node* FindObj(std::string_view path, const Node* par = nullptr) const;
    using ClickAction = std::function<void(Node&)>;
    Node* BindEvent(std::string_view target, const Node* par = nullptr, ClickAction action = {}, bool playAudio = true);
    // Makes a button of a node that is none, and replaces what it did before.
    Node* BindClick(std::string_view target, ClickAction action = {}, const Node* par = nullptr, bool playAudio = true);

    bool isPlayDefaultAudio = true;
    UIWindowType m_WindowType = UIWindowType::Normal;
    UIWindowLayer uiWindowLayer = UIWindowLayer::Normal;

    void OnCreate() override;
    void OnShow() override { OnActivateWindow(); }

protected:
    bool canClickMask = false;  // a tap beside the window counts only after half a second

private:
    friend class UIManager;
    void OpenWindow(const Value::List& objs);
    void CloseWindow(bool destroy);
    void ReloadWindow();
    void ShowUI();

    std::string mWindowName;
    Ref<Canvas> canvas;
    bool mIsOpen = false;
    RoutineHandle closing;  // the closing motion
};

// Adds look-ups that say what they miss. They never give none: something unseen takes the place of the missing part, so
// that the rest of the window works.
class UIWindowController : public UIWindow {
public:
    Node* GetItem(std::string_view key, const Node* parObj = nullptr) const;
    bool TryGetItem(std::string_view key, Node*& go, const Node* parObj = nullptr) const {
        return (go = FindObj(key, parObj)) != nullptr;
    }
    template <class T>
    T* GetItem(std::string_view key, const Node* parObj = nullptr) const {
        return GetItem<T>(GetItem(key, parObj));
    }
    template <class T>
    T* GetItem(Node* go) const {
        if (T* found = go ? go->Get<T>() : nullptr) return found;
        if (go != &StandInNode())
            Log::Error("GetItem failed, window controller name : {0},  game object name = {1}, Component type:{2}",
                       TypeName(), go ? go->Name() : "", TypeOf<T>().name);
        return &StandIn<T>();
    }
};

}
