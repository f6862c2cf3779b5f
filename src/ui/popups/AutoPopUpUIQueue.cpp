#include "ui/popups/AutoPopUpUIQueue.h"

#include <algorithm>
#include <set>
#include <utility>

#include "framework/Registry.h"
#include "framework/SceneFsm.h"
#include "platform/core/Guard.h"
#include "platform/core/Log.h"
#include "platform/time/Timers.h"
#include "ui/popups/GuideState.h"
#include "ui/popups/PopUpOrder.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

std::set<std::string_view> ListedPopUps() {
    using AutoType = AutoPopUpUIQueue::AutoType;
    std::set<std::string_view> names;
    for (int type = 0; type <= static_cast<int>(AutoType::GameTimeCheck); ++type)
        for (std::string_view name : PopUpOrder(static_cast<AutoType>(type))) names.insert(name);
    return names;
}

// Limits the pop-ups of one run, by AutoType. The timed check has a short list and shows all that are due.
constexpr int autoPopNum[] = {3, 3, 3, 3, 3, 999};

bool IsOpen(const std::string& uiName) {
    UIWindow* window = UIManager::Instance().GetOpenedWindowByPath(uiName);
    return window && window->IsActiveAndEnabled();
}

}

void AutoPopUpUIQueue::CheckNames() {
    std::set<std::string_view> listed = ListedPopUps();
    for (const AutoPopUp& popUp : Registry<AutoPopUp>::All()) {
        if (!listed.contains(popUp.name))
            Log::Error("no moment of play has a pop-up {0}", popUp.name);
        else if (PopUpWindows(popUp.name).empty() && popUp.uiNames.empty() && !popUp.findUINames)
            Log::Error("the pop-up {0} names no window to wait for", popUp.name);
    }
}

std::vector<std::string> AutoPopUpUIQueue::UnbuiltNames() {
    std::set<std::string_view> listed = ListedPopUps();
    for (const AutoPopUp& popUp : Registry<AutoPopUp>::All()) listed.erase(popUp.name);
    return {listed.begin(), listed.end()};
}

Task<> AutoPopUpUIQueue::AutoPopUILogic(AutoType type, Callback<> action) {
    TaskSource<> end;
    Start(this, AutoPopUIs(type, std::move(action), end));
    return end.GetTask();
}

Routine AutoPopUpUIQueue::AutoPopUIs(AutoType type, Callback<> action, TaskSource<> end) {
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
        if (GuideState::Get().IsShowingGuide()) co_return;
        const AutoPopUp* popUp = Registry<AutoPopUp>::Find(&AutoPopUp::name, name);
        if (!popUp) continue;
        bool hasOpened = false;
        UINames uiNames;
        Guarded("an automatic pop-up", [&] {
            hasOpened = popUp->popAction();
            if (hasOpened) uiNames = popUp->findUINames();
        });
        if (!hasOpened) continue;
        opened.Raise(name);
        uiNames.insert(uiNames.end(), popUp->uiNames.begin(), popUp->uiNames.end());
        std::ranges::move(PopUpWindows(name), std::back_inserter(uiNames));
        co_await CheckUINamesDisable(uiNames);
        if (++shown == autoPopNum[static_cast<int>(type)]) co_return;
    }
    if (!_customPopUis.empty()) co_await AutoPopCustomUILogic();
}

Routine AutoPopUpUIQueue::CheckUINamesDisable(UINames uiNames) {
    bool isWaiting = !uiNames.empty();
    while (isWaiting) {
        if (GuideState::Get().IsShowingGuide()) co_return;
        isWaiting = std::ranges::any_of(uiNames, IsOpen);
        co_await EndOfFrame();
    }
}

Routine AutoPopUpUIQueue::AutoPopCustomUILogic() {
    while (!_customPopUis.empty()) {
        if (GuideState::Get().IsShowingGuide()) co_return;  // the next run serves the others
        CustomPopUI next = std::move(_customPopUis.front());
        _customPopUis.pop_front();
        Guarded("a queued pop-up", next._popAction);
        co_await CheckUINamesDisable(next._uiNames);
    }
    servesCustom = false;
}

void AutoPopUpUIQueue::PopCustomUI(Callback<> action, UINames uiNames) {
    _customPopUis.push_back({std::move(action), std::move(uiNames)});
    if (isRunning || servesCustom) return;
    servesCustom = true;
    Start(this, AutoPopCustomUILogic());
}

void AutoPopUpUIQueue::TaskFinishPopUIViewLogic(Callback<> animEnd) {
    After(this, 2, [this, animEnd = std::move(animEnd)] {
        if (UIManager::Instance().CanShowOtherWindows()) AutoPopUILogic(AutoType::TaskFinish, animEnd);
    });
}

void AutoPopUpUIQueue::GameTimeCheckPopUIView(Callback<> animEnd) {
    bool isBusy = UIManager::Instance().GetWindowsCount() > 3 || SceneFsm::Current() != StatusType::Game;
    if (!isBusy && !GuideState::Get().IsShowingGuide() && !StoryState::Get().IsShowingStory())
        AutoPopUILogic(AutoType::GameTimeCheck, std::move(animEnd));
}

}

template class Framework::Manager<Game::AutoPopUpUIQueue>;
