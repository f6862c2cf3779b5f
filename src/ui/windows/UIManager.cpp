#include "ui/windows/UIManager.h"

#include <algorithm>

#include "framework/Presence.h"
#include "framework/Registry.h"
#include "framework/SceneFsm.h"
#include "framework/SceneHooks.h"
#include "platform/animation/Animator.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ClickAnswer.h"
#include "sdk/core/DeviceHelper.h"
#include "services/localization/LocalizeSpecialTitie.h"
#include "services/localization/LocalizeText.h"
#include "ui/widgets/CloseButton.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/NeighbourSays.h"
#include "ui/widgets/RedDot.h"
#include "ui/windows/OrientationPoll.h"
#include "ui/windows/PlayersWindow.h"
#include "ui/windows/PressSound.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIRoot.h"
#include "ui/windows/UIWindow.h"
#include "ui/windows/WindowCatalogue.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

constexpr int PinnedAbove = 999;  // a window that gave itself a higher order keeps it

// Whatever was about to open when the player left would cover the login.
bool MayOpen(std::string_view path) {
    bool mayOpen = Presence::IsThere() || !Registry<PlayersWindow>::Find(&PlayersWindow::path, path);
    if (!mayOpen) Log::Info("{0} stays closed: nobody is in the game", path);
    return mayOpen;
}

}

// --- Registration ----------------------------------------------------------------------------------------------------

void UIManager::AddWindowClass(std::string_view path, const ComponentType& type, Query<Value::List> sample) {
    auto [entry, isNew] = classes.try_emplace(std::string(path), WindowClass{&type, std::move(sample)});
    if (!isNew && entry->second.type != &type)
        Log::Error("{0} is registered for both {1} and {2}", path, entry->second.type->name, type.name);
}

const ComponentType* UIManager::FindWindowClass(std::string_view path) const {
    auto found = classes.find(path);
    return found == classes.end() ? nullptr : found->second.type;
}

std::string_view UIManager::PathOf(const ComponentType& type) const {
    std::string_view found;
    for (const auto& [path, known] : classes) {
        if (known.type != &type) continue;
        if (found.empty())
            found = path;
        else
            Log::Error("{0} is also registered at {1}: open it with OpenAt", type.name, path);
    }
    return found.empty() ? type.name : found;  // opening then fails with the name of the class in the log
}

std::vector<std::string> UIManager::RegisteredPaths() const {
    std::vector<std::string> paths;
    for (const auto& [path, known] : classes) paths.push_back(path);
    return paths;
}

void UIManager::Init() {
    RegisterComponents<CloseButton, Countdown, LocalizeSpecialTitie, LocalizeText, NeighbourSays, RedDot>();
    for (const WindowRow& row : AllWindowMeta()) windowsInfo.try_emplace(std::string(row.path), row.info);
    if (Sdk::DeviceHelper::IsFullScreenIOS()) StartShared(SetFullScreenIOS());
}

void UIManager::_WindowMetaPublic(std::string_view name, UIWindowLayer layer, bool addUIMask) {
    windowsInfo.try_emplace(std::string(name), WindowInfo{UIWindowType::Normal, layer, addUIMask});
}

// --- Opening ---------------------------------------------------------------------------------------------------------

UIWindow* UIManager::OpenSample(std::string_view path) {
    auto found = classes.find(path);
    if (found == classes.end()) {
        Log::Error("no window class is registered at {0}", path);
        return nullptr;
    }
    if (!MayOpen(path)) return nullptr;  // Some samples need tables and a player.
    return OpenWindow(path, found->second.sample());
}

const WindowInfo* UIManager::FindInfo(std::string_view path) const {
    static constexpr WindowInfo normal;
    if (auto info = windowsInfo.find(path); info != windowsInfo.end()) return &info->second;
    return classes.contains(path) ? &normal : nullptr;
}

UIWindow* UIManager::Create(std::string_view path, UIWindowLayer layer, UIWindowType type) {
    std::string name(path);
    UIWindow* window = UIRoot::Instance().CreateWindow(name);
    if (!window) {
        Log::Error("Create ui fail: {0}", path);
        return nullptr;
    }
    memoryWindows[path] = window;
    window->windowName = std::move(name);
    window->m_WindowType = type;
    window->uiWindowLayer = layer;
    return window;
}

// A window that is closing closes first, or whatever it leads to would never come.
UIWindow* UIManager::FindToOpen(std::string_view path) {
    UIWindow* window = GetWindowByPath(path);
    if (!window || !window->closing.IsRunning()) return window;
    window->FinishClosing();
    return GetWindowByPath(path);
}

UIWindow* UIManager::OpenWindow(std::string_view path, const Value::List& objs) {
    if (!MayOpen(path)) return nullptr;
    const WindowInfo* info = FindInfo(path);
    if (!info) {
        Log::Error("Create ui fail: {0}, no windows info inited", path);
        return nullptr;
    }
    UIWindow* window = FindToOpen(path);
    if (!window) {
        window = Create(path, info->windowLayer, info->windowType);
        if (!window) return nullptr;
        if (info->addUIMask) InitUIMask(*window);
    }
    if (info->windowType == UIWindowType::PopupTip) havePopUp = true;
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
    if (Button* button = mask->Get<Button>())
        button->clicked.Add({&window, [&window] {
                                 if (window.canClickMask) window.ClickUIMask();
                             }});
    // The window's opening fades the backdrop in, but began without it.
    if (auto* animator = window.GetNode().Get<Animator>()) animator->Play(animator->CurrentState());
}

UIWindow* UIManager::OpenUnregisteredWindow(std::string_view path, UIWindowLayer layer, UIWindowType type,
                                            const Value::List& objs) {
    if (!MayOpen(path)) return nullptr;
    UIWindow* window = FindToOpen(path);
    if (!window) window = Create(path, layer, type);
    if (!window) return nullptr;
    if (type != UIWindowType::Fixed) {
        if (std::find(stackWindows.begin(), stackWindows.end(), window) == stackWindows.end())
            stackWindows.push_back(window);
        while (stackWindows.back() != window) {
            Ref<UIWindow> top = stackWindows.back();
            if (top && GetWindowByPath(top->WindowName()) == top.Get()) top->CloseNow();
            if (!stackWindows.empty() && stackWindows.back() == top) stackWindows.pop_back();
        }
    }
    Ref<UIWindow> opened = window;
    if (layer != UIWindowLayer::None) LayerListInsertWindow(*window);
    window->OpenWindow(objs);
    return opened.Get();
}

// --- Order --------------------------------------------------------------------------------------------------------

void UIManager::LayerListInsertWindow(UIWindow& window) {
    auto& list = layerList[static_cast<int>(window.uiWindowLayer)];
    std::erase(list, &window);
    list.push_back(&window);
    UpdateAliveWindowSiblingIndex();
}

void UIManager::UpdateAliveWindowSiblingIndex() {
    int order = extraSiblingIndex + 5;
    for (const auto& list : layerList)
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

bool UIManager::CloseWindow(std::string_view givenName, CloseMode mode) {
    bool destroy = mode == CloseMode::Destroy;
    std::string name(givenName);  // givenName may be the closing window's own string
    UIWindow* window = GetWindowByPath(name);
    if (window) {
        window->CloseWindow(destroy);
        if (destroy) {
            for (auto& list : layerList) std::erase(list, window);
            memoryWindows.Remove(name);
        }
        if (!stackWindows.empty() && stackWindows.back() == window) {
            stackWindows.pop_back();
            while (!stackWindows.empty() &&
                   (!stackWindows.back() || !GetWindowByPath(stackWindows.back()->WindowName())))
                stackWindows.pop_back();
            if (!stackWindows.empty()) stackWindows.back()->ReloadWindow();
        }
    }
    CheckPopUpWindow();
    return window != nullptr;
}

void UIManager::CheckPopUpWindow() {
    auto isPopUp = [](const Ref<UIWindow>& window) { return window && window->m_WindowType == UIWindowType::PopupTip; };
    havePopUp = std::any_of(stackWindows.begin(), stackWindows.end(), isPopUp) ||
                std::any_of(memoryWindows.begin(), memoryWindows.end(),
                            [&](const auto& entry) { return isPopUp(entry.value); });
}

void UIManager::CloseAllWindows() {
    while (!stackWindows.empty()) {
        Ref<UIWindow> top = stackWindows.back();
        if (top && top->m_WindowType == UIWindowType::Fixed) break;
        if (top) CloseWindow(top->WindowName(), CloseMode::Destroy);
        if (!stackWindows.empty() && stackWindows.back() == top) stackWindows.pop_back();
    }
    ClearAllWindows();
}

// A window may open another one while it closes; that one is closed too.
void UIManager::ClearAllWindows() {
    while (!memoryWindows.IsEmpty()) {
        std::string path = memoryWindows.begin()->key;
        if (!CloseWindow(path, CloseMode::Destroy)) memoryWindows.Remove(path);
    }
    for (auto& list : layerList) list.clear();
}

bool UIManager::Back() {
    auto shown = ShownWindows();
    return std::any_of(shown.rbegin(), shown.rend(),
                       [](UIWindow* window) { return window->LiesOverScreen() && window->PressBack(); });
}

void UIManager::OnFrame() {
    if (!Input::BackPressed()) return;
    const PressSound sound(/*shows=*/false);
    if (Back()) return;
    const ClickAnswer answer;  // Only what the key itself opens is no surprise.
    SceneHooks::Instance().backKeyUnhandled.Raise();
}

// --- Queries ------------------------------------------------------------------------------------------------------

UIWindow* UIManager::GetWindowByPath(std::string_view path) const {
    const Ref<UIWindow>* window = memoryWindows.Find(path);
    return window ? window->Get() : nullptr;
}

UIWindow* UIManager::GetOpenedWindowByPath(std::string_view path) const {
    UIWindow* window = GetWindowByPath(path);
    return window && window->GetNode().IsActive() ? window : nullptr;
}

int UIManager::GetWindowsCount() const {
    return static_cast<int>(std::count_if(memoryWindows.begin(), memoryWindows.end(), [](const auto& entry) {
        return entry.value && entry.value->IsActiveAndEnabled();
    }));
}

bool UIManager::CanShowOtherWindows() const {
    if (WindowTurn::IsTaken()) return false;
    int count = GetWindowsCount();
    return (SceneFsm::Current() == StatusType::Game && count <= 3) || (SceneFsm::IsAtHome() && count <= 2);
}

std::vector<UIWindow*> UIManager::ShownWindows() const {
    std::vector<UIWindow*> shown;
    for (const auto& list : layerList)
        for (const Ref<UIWindow>& window : list)
            if (window && window->GetNode().IsActive()) shown.push_back(window.Get());
    return shown;
}

int UIManager::GetCurrentOpenWindowCount() const {
    static constexpr std::string_view always[] = {UINameConst::MergeMain, UINameConst::UICurrencyGroup,
                                                  UINameConst::UIMainHome};
    int count = 0;
    for (const auto& list : layerList)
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
        if (!(banLayerMask >> layer & 1) && !layerList[layer].empty() && layerList[layer].back())
            return layerList[layer].back().Get();
    return nullptr;
}

void UIManager::EnableGraphicRaycaster(bool enable) {
    for (const auto& list : layerList)
        for (const Ref<UIWindow>& window : list)
            if (window) window->GetNode().Require<CanvasGroup>()->SetCatchesTouches(enable);
}

}

template class Framework::Manager<Game::UIManager>;
