#include "ui/windows/UIManager.h"

#include <algorithm>

#include "framework/SceneFsm.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIRoot.h"
#include "ui/windows/UIWindow.h"
#include "ui/windows/WindowCatalogue.h"

namespace Game {

namespace {

constexpr int PinnedAbove = 999;  // a window that gave itself a higher order keeps it

std::map<std::string, const ComponentType*, std::less<>>& WindowClasses() {
    static std::map<std::string, const ComponentType*, std::less<>> classes;
    return classes;
}

}

void UIManager::AddWindowClass(std::string_view path, const ComponentType& type) {
    WindowClasses()[std::string(path)] = &type;
}

const ComponentType* UIManager::FindWindowClass(std::string_view path) {
    auto found = WindowClasses().find(path);
    return found == WindowClasses().end() ? nullptr : found->second;
}

// --- Opening -----------------------------------------------------------------------------------------------------

void UIManager::Init() {
    for (const WindowRow& row : AllWindowMeta())
        _windowsInfo.try_emplace(std::string(row.path), WindowInfo{row.type, row.layer, row.addUIMask});
}

void UIManager::_WindowMetaPublic(std::string_view name, UIWindowLayer layer, bool addUIMask) {
    _windowsInfo.try_emplace(std::string(name), WindowInfo{UIWindowType::Normal, layer, addUIMask});
}

UIWindow* UIManager::Create(std::string_view path, UIWindowLayer layer, UIWindowType type) {
    std::string name(path);
    UIWindow* window = UIRoot::Instance().CreateWindow(name);
    if (!window) {
        Log::Error("Create ui fail: {0}", path);
        return nullptr;
    }
    mMemoryWindows[path] = window;
    window->mWindowName = std::move(name);
    window->m_WindowType = type;
    window->uiWindowLayer = layer;
    return window;
}

UIWindow* UIManager::OpenWindow(std::string_view path, const Value::List& objs) {
    auto info = _windowsInfo.find(path);
    if (info == _windowsInfo.end()) {
        Log::Error("Create ui fail: {0}, no windows info inited", path);
        return nullptr;
    }
    UIWindow* window = GetWindowByPath(path);
    if (!window) {
        window = Create(path, info->second.windowLayer, info->second.windowType);
        if (!window) return nullptr;
        if (info->second.addUIMask) InitUIMask(*window);
    }
    if (info->second.windowType == UIWindowType::PopupTip) m_HavePopUp = true;
    Ref<UIWindow> opened = window;
    window->GetNode().SetActive(true);
    LayerListInsertWindow(*window);
    window->OpenWindow(objs);
    return opened.Get();
}

void UIManager::InitUIMask(UIWindow& window) {
    Node* mask = Views::Create("Common/UIMask", &window.GetNode());
    if (!mask) return;
    mask->SetFirstSibling();
    mask->EnsureCreated();
    if (Button* button = mask->Get<Button>()) button->clicked.Add({&window, &UIWindow::ClickUIMask});
}

UIWindow* UIManager::OpenUnregisteredWindow(std::string_view path, UIWindowLayer layer, UIWindowType type,
                                            const Value::List& objs) {
    UIWindow* window = GetWindowByPath(path);
    if (!window) window = Create(path, layer, type);
    if (!window) return nullptr;
    if (type != UIWindowType::Fixed) {
        if (std::find(mStackWindows.begin(), mStackWindows.end(), window) == mStackWindows.end())
            mStackWindows.push_back(window);
        while (mStackWindows.back() != window) {
            Ref<UIWindow> top = mStackWindows.back();
            if (top && GetWindowByPath(top->WindowName()) == top.Get()) top->CloseWindowWithinUIMgr(true);
            if (!mStackWindows.empty() && mStackWindows.back() == top) mStackWindows.pop_back();
        }
    }
    Ref<UIWindow> opened = window;
    if (layer != UIWindowLayer::None) LayerListInsertWindow(*window);
    window->OpenWindow(objs);
    return opened.Get();
}

// --- Order --------------------------------------------------------------------------------------------------------

void UIManager::LayerListInsertWindow(UIWindow& window) {
    auto& list = _layerList[static_cast<int>(window.uiWindowLayer)];
    std::erase(list, &window);
    list.push_back(&window);
    UpdateAliveWindowSiblingIndex();
}

void UIManager::UpdateAliveWindowSiblingIndex() {
    int order = extraSiblingIndex + 5;
    for (const auto& list : _layerList)
        for (const Ref<UIWindow>& window : std::vector(list)) {
            if (!window) continue;
            window->InitCanvas();
            Canvas* canvas = window->GetCanvas();
            if (!canvas || !window->GetNode().IsActive()) continue;
            if (canvas->Order() <= PinnedAbove) {
                canvas->SetOrder(order);
                window->UpdateCanvasSortOrder();
            }
            order += 10;
        }
}

// --- Closing ------------------------------------------------------------------------------------------------------

bool UIManager::CloseWindow(std::string_view givenName, bool destroy) {
    std::string name(givenName);  // it may belong to the window that goes
    UIWindow* window = GetWindowByPath(name);
    if (window) {
        window->CloseWindow(destroy);
        if (destroy) {
            for (auto& list : _layerList) std::erase(list, window);
            mMemoryWindows.Remove(name);
        }
        if (!mStackWindows.empty() && mStackWindows.back() == window) {
            mStackWindows.pop_back();
            while (!mStackWindows.empty() &&
                   (!mStackWindows.back() || !GetWindowByPath(mStackWindows.back()->WindowName())))
                mStackWindows.pop_back();
            if (!mStackWindows.empty()) mStackWindows.back()->ReloadWindow();
        }
    }
    CheckPopUpWidow();
    return window != nullptr;
}

void UIManager::CheckPopUpWidow() {
    auto isPopUp = [](const Ref<UIWindow>& window) { return window && window->m_WindowType == UIWindowType::PopupTip; };
    m_HavePopUp = std::any_of(mStackWindows.begin(), mStackWindows.end(), isPopUp) ||
                  std::any_of(mMemoryWindows.begin(), mMemoryWindows.end(),
                              [&](const auto& entry) { return isPopUp(entry.value); });
}

void UIManager::CloseAllWindows() {
    while (!mStackWindows.empty()) {
        Ref<UIWindow> top = mStackWindows.back();
        if (top && top->m_WindowType == UIWindowType::Fixed) break;
        if (top) CloseWindow(top->WindowName(), true);
        if (!mStackWindows.empty() && mStackWindows.back() == top) mStackWindows.pop_back();
    }
    ClearAllWindows();
}

// Some open another one as they go, which then goes too.
void UIManager::ClearAllWindows() {
    while (!mMemoryWindows.IsEmpty()) {
        std::string path = mMemoryWindows.begin()->key;
        if (!CloseWindow(path, true)) mMemoryWindows.Remove(path);
    }
    for (auto& list : _layerList) list.clear();
}

bool UIManager::Back() {
    auto shown = ShownWindows();
    return std::any_of(shown.rbegin(), shown.rend(), [](UIWindow* window) {
        return window->uiWindowLayer > UIWindowLayer::Currency && window->m_WindowType != UIWindowType::Fixed &&
               window->OnBack();
    });
}

void UIManager::OnFrame() {
    if (Input::BackPressed()) Back();
}

// --- Questions ----------------------------------------------------------------------------------------------------

UIWindow* UIManager::GetWindowByPath(std::string_view path) const {
    const Ref<UIWindow>* window = mMemoryWindows.Find(path);
    return window ? window->Get() : nullptr;
}

UIWindow* UIManager::GetOpenedWindowByPath(std::string_view path) const {
    UIWindow* window = GetWindowByPath(path);
    return window && window->GetNode().IsActive() ? window : nullptr;
}

int UIManager::GetWindowsCount() const {
    return static_cast<int>(std::count_if(mMemoryWindows.begin(), mMemoryWindows.end(), [](const auto& entry) {
        return entry.value && entry.value->IsActiveAndEnabled();
    }));
}

bool UIManager::CanShowOtherWindows() const {
    int count = GetWindowsCount();
    StatusType scene = SceneFsm::Current();
    return (scene == StatusType::Game && count <= 3) || (scene == StatusType::Home && count <= 2);
}

std::vector<UIWindow*> UIManager::ShownWindows() const {
    std::vector<UIWindow*> shown;
    for (const auto& list : _layerList)
        for (const Ref<UIWindow>& window : list)
            if (window && window->GetNode().IsActive()) shown.push_back(window.Get());
    return shown;
}

int UIManager::GetCurrentOpenWindowCount() const {
    static constexpr std::string_view always[] = {UINameConst::MergeMain, UINameConst::UICurrencyGroup,
                                                  UINameConst::UIMainHome};
    int count = 0;
    for (const auto& list : _layerList)
        for (const Ref<UIWindow>& window : list)
            if (window && window->GetCanvas() &&
                (window->GetNode().IsActive() ||
                 std::find(std::begin(always), std::end(always), window->WindowName()) != std::end(always)))
                ++count;
    return count;
}

int UIManager::GetMaxSortingOrder() const {
    int highest = -1;
    for (UIWindow* window : ShownWindows()) {
        window->InitCanvas();
        highest = std::max(highest, window->GetCanvas()->Order());
    }
    return highest;
}

UIWindow* UIManager::GetTopWindow(int banLayerMask) const {
    for (int layer = static_cast<int>(UIWindowLayer::Max); layer >= 0; --layer)
        if (!(banLayerMask >> layer & 1) && !_layerList[layer].empty() && _layerList[layer].back())
            return _layerList[layer].back().Get();
    return nullptr;
}

void UIManager::EnableGraphicRaycaster(bool enable) {
    for (const auto& list : _layerList)
        for (const Ref<UIWindow>& window : list)
            if (window) window->GetNode().Require<CanvasGroup>()->SetCatchesTouches(enable);
}

}
