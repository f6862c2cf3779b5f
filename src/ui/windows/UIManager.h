#pragma once
// Opens, finds and closes all windows.
//
//   UIManager::Open<UIPopupLetterController>({.text = "Dear neighbour"});
//   if (auto* letter = UIManager::Opened<UIPopupLetterController>()) letter->Refresh();
//   UIManager::Close<UIPopupLetterController>();
//
// There is one window per path. It is created on the first opening and cached while it is hidden. Windows are drawn by
// layer, then in the order of opening; opening one never closes another.
#include <concepts>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "platform/core/Value.h"
#include "platform/data/OrderedMap.h"
#include "ui/windows/UIWindowTypes.h"

namespace Game {

class UIWindow;

class UIManager : public Manager<UIManager> {
public:
    // ---- Registration. Features go through Feature::Window.

    void Init();  // reads the window catalogue and registers the shared widgets
    // Adds a path to the catalogue whose window is not shown as a normal one. A known path is left as it is.
    void _WindowMetaPublic(std::string_view name, UIWindowLayer layer, bool addUIMask);

    // Makes T the class of the window at `path`, which can then be opened. `makeSample` returns the arguments for
    // OpenSample.
    template <class T, std::invocable<> MakeSample>
    static void Register(std::string_view path, MakeSample makeSample) {
        Instance().AddWindowClass(path, TypeOf<T>(),
                                  Unowned([makeSample] { return Pack<typename T::Args>(makeSample()); }));
    }
    const ComponentType* FindWindowClass(std::string_view path) const;  // null when no class is registered
    std::vector<std::string> RegisteredPaths() const;
    UIWindow* OpenSample(std::string_view path);

    // ---- Windows by class. Opening returns null, and logs why, when the window cannot be created.

    template <class T>
    static T* Open(typename T::Args args = {}) {
        return OpenAt<T>(Instance().PathOf(TypeOf<T>()), std::move(args));
    }
    // Opens one of several paths that share a class, such as the skins of an event.
    template <class T>
    static T* OpenAt(std::string_view path, typename T::Args args = {}) {
        return dynamic_cast<T*>(Instance().OpenWindow(path, Pack(std::move(args))));
    }
    // Returns the frontmost shown window of that class, or null.
    template <class T>
    static T* Opened() {
        T* front = nullptr;
        for (UIWindow* window : Instance().ShownWindows())
            if (T* found = dynamic_cast<T*>(window)) front = found;
        return front;
    }
    // Closes and destroys the window of that class at once, shown or hidden.
    template <class T>
    static void Close() {
        if (T* window = Instance().GetUIWindow<T>()) window->CloseNow();
    }

    // ---- Windows by path

    UIWindow* OpenWindow(std::string_view path, const Value::List& objs = {});
    UIWindow* OpenHomeWindow(std::string_view path, const Value::List& objs = {}) { return OpenWindow(path, objs); }
    // Opens a window with a layer and a type that the caller chooses. Unless they are Fixed, such windows form a stack.
    UIWindow* OpenUnregisteredWindow(std::string_view path, UIWindowLayer layer = UIWindowLayer::Tips,
                                     UIWindowType type = UIWindowType::PopupTip, const Value::List& objs = {});

    bool CloseWindow(std::string_view name, CloseMode mode = CloseMode::Hide);
    void CloseAllWindows();
    void ClearAllWindows();
    bool Back();  // sends the back key to the topmost window that handles it; full screens ignore it

    UIWindow* GetOpenedWindowByPath(std::string_view path) const;
    UIWindow* GetWindowByPath(std::string_view path) const;  // finds hidden windows too
    template <class T>
    T* GetOpenedWindowByPath(std::string_view path) const {
        return dynamic_cast<T*>(GetOpenedWindowByPath(path));
    }
    template <class T>
    T* GetUIWindow() const {
        for (const auto& [path, window] : memoryWindows)
            if (T* found = dynamic_cast<T*>(window.Get())) return found;
        return nullptr;
    }

    // ---- All windows together

    int GetWindowsCount() const;       // counts the shown windows
    bool CanShowOtherWindows() const;  // returns whether the screen is free for an automatic pop-up
    int GetCurrentOpenWindowCount() const;
    int GetMaxSortingOrder() const;
    static int LayerMask(UIWindowLayer layer) { return 1 << static_cast<int>(layer); }
    UIWindow* GetTopWindow(int banLayerMask = 0) const;  // may return a hidden window
    void EnableGraphicRaycaster(bool enable);            // switches touch input of all windows on or off
    bool HavePopUpWindow() const { return havePopUp; }
    std::vector<UIWindow*> ShownWindows() const;  // from back to front

    int extraSiblingIndex = 0;  // is added to the canvas order of every window

    void OnFrame() override;

private:
    template <class Args>
    static Value::List Pack(Args args) {
        return {Value(std::make_shared<Args>(std::move(args)))};
    }
    void AddWindowClass(std::string_view path, const ComponentType& type, Query<Value::List> sample);
    std::string_view PathOf(const ComponentType& type) const;

    const WindowInfo* FindInfo(std::string_view path) const;  // null when nobody has registered the path
    UIWindow* FindToOpen(std::string_view path);
    UIWindow* Create(std::string_view path, UIWindowLayer layer, UIWindowType type);
    void InitUIMask(UIWindow& window);
    void LayerListInsertWindow(UIWindow& window);
    void UpdateAliveWindowSiblingIndex();
    void CheckPopUpWindow();

    struct WindowClass {
        const ComponentType* type;
        Query<Value::List> sample;
    };
    std::map<std::string, WindowInfo, std::less<>> windowsInfo;  // of those that are not normal windows
    std::map<std::string, WindowClass, std::less<>> classes;
    OrderedMap<std::string, Ref<UIWindow>> memoryWindows;
    std::vector<Ref<UIWindow>> stackWindows;
    std::vector<Ref<UIWindow>> layerList[static_cast<int>(UIWindowLayer::Max) + 1];
    bool havePopUp = false;
};

}

extern template class Framework::Manager<Game::UIManager>;
