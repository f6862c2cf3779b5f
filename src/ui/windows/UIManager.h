#pragma once
// Opens, finds and closes every window by its path.
//
//   UIManager::Instance().OpenWindow(UINameConst::UIPopupDaily, {7, true});
//
// A window is made once and kept while it is hidden. Registered windows pile up by layer and by the order of opening;
// opening one closes no other.
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/core/Value.h"
#include "platform/data/OrderedMap.h"
#include "ui/windows/UIWindowTypes.h"

namespace Game {

class UIWindow;

class UIManager : public Manager<UIManager> {
public:
    // Which class drives the window at a path; features say so at start-up.
    template <class T>
    static void AddWindowClass(std::string_view path) {
        AddWindowClass(path, TypeOf<T>());
    }
    static void AddWindowClass(std::string_view path, const ComponentType& type);
    static const ComponentType* FindWindowClass(std::string_view path);

    void Init();  // registers the whole catalogue
    // For windows whose paths are made at run time; nothing when the path is known.
    void _WindowMetaPublic(std::string_view name, UIWindowLayer layer, bool addUIMask);

    UIWindow* OpenWindow(std::string_view path, const Value::List& objs = {});
    UIWindow* OpenHomeWindow(std::string_view path, const Value::List& objs = {}) { return OpenWindow(path, objs); }
    UIWindow* OpenUnregisteredWindow(std::string_view path, UIWindowLayer layer = UIWindowLayer::Tips,
                                     UIWindowType type = UIWindowType::PopupTip, const Value::List& objs = {});

    bool CloseWindow(std::string_view name, bool destroy = false);  // without `destroy` it is only hidden
    void CloseAllWindows();
    void ClearAllWindows();
    bool Back();  // the back key: the front window that answers it has the say; screens do not

    UIWindow* GetOpenedWindowByPath(std::string_view path) const;
    UIWindow* GetWindowByPath(std::string_view path) const;  // hidden ones too
    template <class T>
    T* GetOpenedWindowByPath(std::string_view path) const {
        return dynamic_cast<T*>(GetOpenedWindowByPath(path));
    }
    template <class T>
    T* GetUIWindow() const {
        for (const auto& [path, window] : mMemoryWindows)
            if (T* found = dynamic_cast<T*>(window.Get())) return found;
        return nullptr;
    }
    int GetWindowsCount() const;  // shown ones
    bool CanShowOtherWindows() const;
    int GetCurrentOpenWindowCount() const;
    int GetMaxSortingOrder() const;
    static int LayerMask(UIWindowLayer layer) { return 1 << static_cast<int>(layer); }
    UIWindow* GetTopWindow(int banLayerMask = 0) const;  // hidden ones too
    void EnableGraphicRaycaster(bool enable);            // whether windows hear touches at all
    bool HavePopUpWindow() const { return m_HavePopUp; }
    std::vector<UIWindow*> ShownWindows() const;  // the front one last

    int extraSiblingIndex = 0;

    void OnFrame() override;

private:
    UIWindow* Create(std::string_view path, UIWindowLayer layer, UIWindowType type);
    void InitUIMask(UIWindow& window);
    void LayerListInsertWindow(UIWindow& window);
    void UpdateAliveWindowSiblingIndex();
    void CheckPopUpWidow();

    struct WindowInfo {
        UIWindowType windowType;
        UIWindowLayer windowLayer;
        bool addUIMask;
    };
    std::map<std::string, WindowInfo, std::less<>> _windowsInfo;
    OrderedMap<std::string, Ref<UIWindow>> mMemoryWindows;
    std::vector<Ref<UIWindow>> mStackWindows;
    std::vector<Ref<UIWindow>> _layerList[static_cast<int>(UIWindowLayer::Max) + 1];
    bool m_HavePopUp = false;
};

}
