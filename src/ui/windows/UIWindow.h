#pragma once
// What the window manager needs of a window: its life cycle, its canvas and its buttons. Window classes derive from
// Window<Args> in Window.h, which adds typed arguments and has an example.
#include <concepts>
#include <functional>
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/core/Log.h"
#include "platform/core/Value.h"
#include "platform/scene/Component.h"
#include "platform/scene/StandIn.h"
#include "platform/time/Routine.h"
#include "ui/windows/UIWindowTypes.h"

namespace Platform {
class Canvas;
class Toggle;
}

namespace Game {

namespace UIAnimationConst {
inline constexpr const char* Appear = "appear";
inline constexpr const char* DisAppear = "disappear";
}

// A click handler, with or without the clicked node as its parameter. The window that binds it is its owner.
struct ClickAction {
    ClickAction() = default;
    template <std::invocable<Node&> Function>
    ClickAction(Function function) : call(std::move(function)) {}
    template <std::invocable<> Function>
    ClickAction(Function function) : call([function = std::move(function)](Node&) mutable { function(); }) {}

    std::function<void(Node&)> call;
};

class UIWindow : public Component {
public:
    UIWindow();
    UIWindow(const UIWindow&);
    ~UIWindow() override;

    // Hooks, in the order of a window's life.
    virtual void PrivateAwake() {}                             // runs once, after the view's texts were translated
    virtual void OnActivateWindow();                           // runs each time the view is shown
    virtual void OnOpenWindow(const Value::List& /*objs*/) {}  // runs on every opening; Window<Args> implements it
    virtual void OpenWindowAudio();
    virtual void OnReloadWindow() {}         // runs when the window is on top of the stack again
    virtual void UpdateCanvasSortOrder() {}  // runs when the manager has set the canvas order
    virtual void OnCloseClicked();           // handles a CloseButton of the view
    // Handle a tap on the backdrop, and the back key, and return whether they did. By default they do what the close
    // button does, at once: what follows a window follows on each way out of it.
    virtual void ClickUIMask();
    virtual bool OnBack();
    virtual void OnCloseWindow(bool /*destroy*/) {}

    // Plays the closing animation, closes the window, then calls back. During the animation a second call is ignored,
    // and the window's buttons do nothing.
    virtual void AnimCloseWindow(Callback<> closeCall = {}, CloseMode mode = CloseMode::Destroy);
    // Closes and destroys the window without the animation.
    void CloseNow() { CloseWindowWithinUIMgr(CloseMode::Destroy); }
    // Sends the back key, which goes past a window that lets touches through. Returns whether it has ended here.
    bool PressBack();
    // Calls back first, then closes.
    void CloseWindowWithinUIMgr(CloseMode mode = CloseMode::Hide, const std::function<void()>& callback = {});

    const std::string& WindowName() const { return windowName; }
    bool IsWindowOpened() const { return isOpen; }
    bool IsClosing() const { return closing.IsRunning(); }  // true while the closing animation plays
    bool IsInFront() const;                                 // true while no other window lies over this one
    // False for the counters, the bars of the home screen and the board itself.
    bool LiesOverScreen() const {
        return uiWindowLayer > UIWindowLayer::Currency && m_WindowType != UIWindowType::Fixed;
    }
    Canvas* GetCanvas() const { return canvas.Get(); }
    void InitCanvas();

    // Paths start at `par`, or at the window's node. FindObj returns null silently; use it for optional nodes.
    Node* FindObj(std::string_view path, const Node* par = nullptr) const;
    // Sets the click handler of a node, replacing earlier ones. A node that is not a button becomes one.
    Node* BindClick(std::string_view target, ClickAction action = {}, const Node* par = nullptr);
    // Adds a click handler to a button and keeps the others.
    Node* BindEvent(std::string_view target, const Node* par = nullptr, ClickAction action = {});

    // For a window that tells something first: a press of this button, or another way out of the window, goes on with
    // `action` once the window has set `canGoOn`. An earlier press does nothing, and the next one counts at once.
    void BindGoOn(std::string_view target, std::function<void()> action);

    bool isPlayDefaultAudio = true;
    UIWindowType m_WindowType = UIWindowType::Normal;
    UIWindowLayer uiWindowLayer = UIWindowLayer::Normal;
    Callback<> UIcloseAction;  // free for the window and its opener to use; the manager never calls it

    void OnCreate() override;
    void OnShow() override;

protected:
    bool canClickMask = false;  // becomes true half a second after the window appeared
    bool canGoOn = false;       // see BindGoOn; each press that counts takes it back

private:
    friend class UIManager;
    void OpenWindow(const Value::List& objs);
    void CloseWindow(bool destroy);
    void ReloadWindow();
    void ShowUI();
    void LeaveAtOnce();
    void FinishClosing();

    std::string windowName;
    Ref<Canvas> canvas;
    bool isOpen = false;
    bool skipsAnimation = false;
    CloseMode closeMode = CloseMode::Destroy;
    Callback<> afterClosing;
    RoutineHandle closing;  // the closing animation
    std::function<void()> goOn;
};

class UIWindowController : public UIWindow {
public:
    // Sets the listener of a toggle, replacing earlier ones.
    Toggle* BindValueChange(std::string_view key, std::function<void(bool)> onValueChanged,
                            const Node* parObj = nullptr);

    // Not for new code, which uses Child<T>(path). Like Child, GetItem logs what is missing and returns a stand-in.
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
