#pragma once
// At a few moments of play windows open by themselves: offers, events that begin, rewards left behind. This queue lets
// them come one after another, the most important first, and only a few at a time; the order stands in PopUpOrder.cpp.
// A feature registers how its pop-up is shown, at start-up, under its name in that list:
//
//   AutoPopUpUIQueue::AddPopUp("UIPopupRateUsController.CanShowUI", UIPopupRateUsController::CanShowUI,
//   {UINameConst::UIPopupRateUs});
//
// The action looks whether it is time (once a day, level, event open...), opens the window, remembers what it has to
// and answers true, or does nothing and answers false. The queue goes on when the named windows are closed again.
#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/time/Routine.h"
#include "platform/time/Task.h"

namespace Game {

class AutoPopUpUIQueue : public Manager<AutoPopUpUIQueue> {
public:
    enum class AutoType : int { Login, EnterGame, LevelUp, BackHome, TaskFinish, GameTimeCheck };
    using UINames = std::vector<std::string>;

    static void AddPopUp(std::string_view name, std::function<bool()> popAction, UINames uiNames);
    // For windows that are known only once the action has run.
    static void AddPopUp(std::string_view name, std::function<bool()> popAction, std::function<UINames()> uiNames);
    // A tutorial ends the queue's run, a story keeps the checks on the board from beginning. Whoever shows them says
    // so.
    static inline std::function<bool()> IsShowingGuide, IsShowingStory;

    // One run. `action` is called at its end unless another run has begun meanwhile.
    Task<> AutoPopUILogic(AutoType type, std::function<void()> action = {});
    void TaskFinishPopUIViewLogic(std::function<void()> animEnd = {});  // an order was served
    void GameTimeCheckPopUIView(std::function<void()> animEnd = {});    // every few seconds on the board

    // A window that takes its turn before everything else, without conditions.
    void PopCustomUI(std::function<void()> action, UINames uiNames);

private:
    Routine AutoPopUIs(AutoType type, std::function<void()> action, TaskSource<> end);
    Routine Walk(AutoType type);
    Routine AutoPopCustomUILogic();
    Routine CheckUINamesDisable(UINames uiNames);

    struct CustomPopUI {
        std::function<void()> _popAction;
        UINames _uiNames;
    };
    std::deque<CustomPopUI> _customPopUis;
    int runs = 0;  // begun so far
    bool isRunning = false, servesCustom = false;
};

}
