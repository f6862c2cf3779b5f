#include "ui/popups/WindowsSinceMerge.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "framework/DebugSwitches.h"
#include "platform/core/Clock.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"
#include "ui/windows/WindowHooks.h"

namespace Game {

namespace {

bool MayCoverOthers(const UIWindow& window) {
    return window.uiWindowLayer == UIWindowLayer::Normal && window.m_WindowType != UIWindowType::Fixed;
}

}

WindowsSinceMerge::WindowsSinceMerge() {
    WindowHooks::Instance().opened.Add({this, &WindowsSinceMerge::NoteOpened});
    EventEnum::MergeItem.Listen({this, [this] { last->clear(); }});
}

// The last pop-up may bring a second window, so that makes four at most. A script that starts single events does not
// have to merge between their windows.
bool WindowsSinceMerge::AreEnough() const {
    constexpr int64_t rest = 5 * 60'000;
    return last->size() == enough && Clock::MsSinceBoot() - last->front() < rest &&
           !DebugSwitches::Instance().holdsLevelPopUps;
}

bool WindowsSinceMerge::Counts(std::string_view opened) {
    const UIWindow* newest = UIManager::Instance().GetWindowByPath(opened);
    return newest && MayCoverOthers(*newest) &&
           std::ranges::none_of(UIManager::Instance().ShownWindows(), [newest](const UIWindow* window) {
               return window != newest && MayCoverOthers(*window);
           });
}

void WindowsSinceMerge::NoteOpened(std::string_view path) {
    if (!Presence::IsThere() || !Counts(path)) return;  // the login is no pop-up
    if (last->size() == enough) last->pop_front();
    last->push_back(Clock::MsSinceBoot());
}

}
