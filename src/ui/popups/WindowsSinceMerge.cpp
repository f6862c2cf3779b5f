#include "ui/popups/WindowsSinceMerge.h"

#include "common/events/EventEnum.h"
#include "framework/DebugSwitches.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"
#include "ui/windows/WindowHooks.h"

namespace Game {

WindowsSinceMerge::WindowsSinceMerge() {
    WindowHooks::Instance().opened.Add({this, &WindowsSinceMerge::NoteOpened});
    EventEnum::MergeItem.Listen({this, [this] { *count = 0; }});
}

// The last pop-up may bring a second window, so that makes four at most. A script that starts single events does not
// have to merge between their windows.
bool WindowsSinceMerge::AreEnough() const {
    constexpr int enough = 3;
    return *count >= enough && !DebugSwitches::Instance().holdsLevelPopUps;
}

void WindowsSinceMerge::NoteOpened(std::string_view path) {
    const UIWindow* window = UIManager::Instance().GetWindowByPath(path);
    if (window && window->uiWindowLayer == UIWindowLayer::Normal) ++*count;
}

}
