#include "ui/popups/AutoPopUpUIQueue.h"

#include <algorithm>
#include <map>
#include <utility>

#include "framework/SceneFsm.h"
#include "platform/core/Guard.h"
#include "platform/core/Log.h"
#include "platform/time/Timers.h"
#include "ui/popups/PopUpOrder.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

struct AutoPopUI {
    std::function<bool()> _popAction;
    std::function<AutoPopUpUIQueue::UINames()> _uiNames;
};
std::map<std::string, AutoPopUI, std::less<>>& PopUps() {
    static std::map<std::string, AutoPopUI, std::less<>> all;
    return all;
}

// How many may open in one run. The check on the board is short and shows whatever is due.
constexpr int autoPopNum[] = {3, 3, 3, 3, 3, 999};

bool Says(const std::function<bool()>& question) {
    return question && question();
}

bool IsOpen(const std::string& uiName) {
    UIWindow* window = UIManager::Instance().GetOpenedWindowByPath(uiName);
    return window && window->IsActiveAndEnabled();
}

}

void AutoPopUpUIQueue::AddPopUp(std::string_view name, std::function<bool()> popAction, UINames uiNames) {
    AddPopUp(name, std::move(popAction), [uiNames = std::move(uiNames)] { return uiNames; });
}

void AutoPopUpUIQueue::AddPopUp(std::string_view name, std::function<bool()> popAction,
                                std::function<UINames()> uiNames) {
    bool isListed = false;
    for (int type = 0; type <= static_cast<int>(AutoType::GameTimeCheck); ++type)
        isListed |= std::ranges::count(PopUpOrder(static_cast<AutoType>(type)), name) > 0;
    if (!isListed) Log::Error("no moment of play has a pop-up {0}", name);
    PopUps()[std::string(name)] = {std::move(popAction), std::move(uiNames)};
}

Task<> AutoPopUpUIQueue::AutoPopUILogic(AutoType type, std::function<void()> action) {
    TaskSource<> end;
    Start(this, AutoPopUIs(type, std::move(action), end));
    return end.GetTask();
}

Routine AutoPopUpUIQueue::AutoPopUIs(AutoType type, std::function<void()> action, TaskSource<> end) {
    int run = ++runs;
    isRunning = true;
    co_await Walk(type);
    if (run == runs) {
        isRunning = false;
        if (action) action();
    }
    end.Complete();
}

Routine AutoPopUpUIQueue::Walk(AutoType type) {
    int shown = 0;
    for (std::string_view name : PopUpOrder(type)) {
        if (!_customPopUis.empty()) co_await AutoPopCustomUILogic();
        if (Says(IsShowingGuide)) co_return;
        auto popUp = PopUps().find(name);
        if (popUp == PopUps().end()) continue;
        bool hasOpened = false;
        UINames uiNames;
        Guarded("an automatic pop-up", [&] {
            hasOpened = popUp->second._popAction();
            if (hasOpened) uiNames = popUp->second._uiNames();
        });
        if (!hasOpened) continue;
        co_await CheckUINamesDisable(uiNames);
        if (++shown == autoPopNum[static_cast<int>(type)]) co_return;
    }
    if (!_customPopUis.empty()) co_await AutoPopCustomUILogic();
}

Routine AutoPopUpUIQueue::CheckUINamesDisable(UINames uiNames) {
    bool isWaiting = !uiNames.empty();
    while (isWaiting) {
        if (Says(IsShowingGuide)) co_return;
        isWaiting = std::ranges::any_of(uiNames, IsOpen);
        co_await EndOfFrame();
    }
}

Routine AutoPopUpUIQueue::AutoPopCustomUILogic() {
    while (!_customPopUis.empty()) {
        if (Says(IsShowingGuide)) co_return;  // the next run serves the others
        CustomPopUI next = std::move(_customPopUis.front());
        _customPopUis.pop_front();
        Guarded("a queued pop-up", next._popAction);
        co_await CheckUINamesDisable(next._uiNames);
    }
    servesCustom = false;
}

void AutoPopUpUIQueue::PopCustomUI(std::function<void()> action, UINames uiNames) {
    _customPopUis.push_back({std::move(action), std::move(uiNames)});
    if (isRunning || servesCustom) return;
    servesCustom = true;
    Start(this, AutoPopCustomUILogic());
}

void AutoPopUpUIQueue::TaskFinishPopUIViewLogic(std::function<void()> animEnd) {
    After(this, 2, [this, animEnd = std::move(animEnd)] {
        if (UIManager::Instance().CanShowOtherWindows()) AutoPopUILogic(AutoType::TaskFinish, animEnd);
    });
}

void AutoPopUpUIQueue::GameTimeCheckPopUIView(std::function<void()> animEnd) {
    bool isBusy = UIManager::Instance().GetWindowsCount() > 3 || SceneFsm::Current() != StatusType::Game;
    if (!isBusy && !Says(IsShowingGuide) && !Says(IsShowingStory))
        AutoPopUILogic(AutoType::GameTimeCheck, std::move(animEnd));
}

}
