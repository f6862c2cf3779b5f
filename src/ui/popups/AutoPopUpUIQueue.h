#pragma once
// Opens the windows that appear by themselves at certain moments of play: offers, events that begin, unclaimed rewards.
// They come one at a time, in the order of PopUpOrder.cpp, and only a few per moment. A moment ends when the next one
// begins, when a tutorial step shows, and with the scene for which it began; what it has not shown comes at a later
// one. The next pop-up waits until the player is through with all that the last one has led to. A feature registers its
// pop-up under the name that it has in that list:
//
//   feature.Add(AutoPopUp{.name = "UIPopupRateUsController.CanShowUI",
//                         .popAction = UIPopupRateUsController::CanShowUI});
#include <cstdint>
#include <deque>
#include <span>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "framework/Presence.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"
#include "platform/time/Task.h"

namespace Game {

struct AutoPopUp {
    std::string_view name;
    // Checks whether the pop-up is due. If so, it opens the window, records that, and returns true.
    Query<bool> popAction;
    Query<bool> sells;          // whether it asks for money now; one of these is enough for a sitting
    bool needsNoEvent = false;  // comes with a level and a new day; scripts play without it unless they ask for it
    bool tellsEnd = false;      // is asked before all that tell of something new
    bool comesLast = false;     // PopUpOrder.cpp need not name it: it is asked after all others when the player is home
};

class AutoPopUpUIQueue : public Manager<AutoPopUpUIQueue> {
public:
    enum class AutoType : int { Login, EnterGame, LevelUp, BackHome, TaskFinish, GameTimeCheck };

    void InitImmediately() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    static void CheckNames();  // logs an error for each registered pop-up that never comes

    // Runs the queue for one moment. `action` is called at the end, unless another moment or scene has begun meanwhile.
    Task<> AutoPopUILogic(AutoType type, Callback<> action = {});
    void TaskFinishPopUIViewLogic(Callback<> animEnd = {});  // call it when an order was served
    void GameTimeCheckPopUIView(Callback<> animEnd = {});    // call it every few seconds on the board

    // Nobody is interrupted while they merge: until the board has been left alone for some seconds, or the way home.
    // Nor while they read a window or a lesson.
    bool IsPlayerBusy() const;

    // Queues a window that opens unconditionally, ahead of the listed pop-ups.
    void PopCustomUI(Callback<> action);

    CallbackList<std::string_view /*name*/> opened;  // tells of each listed pop-up that opens

    bool IsRunning() const { return isRunning; }
    bool IsMovingOn() const { return isMovingOn; }  // A window has just closed, and the next one is about to open.
    int CustomCount() const { return static_cast<int>(customPopUps->size()); }

private:
    struct Run {
        int number, stay;
    };
    Routine AutoPopUIs(std::vector<std::string_view> names, int limit, Callback<> action, TaskSource<> end);
    Routine Walk(Run run, const std::vector<std::string_view>* names, int limit);
    Routine AutoPopCustomUILogic(Run run);
    Routine CheckUINamesDisable(Run run);
    void Postpone(std::span<const std::string_view> names);
    bool IsCurrent(Run run) const;
    bool MayGoOn(Run run) const;

    OfPlayer<std::deque<Callback<>>> customPopUps;
    int runs = 0;  // counts the runs that have started
    struct {
        int stay = -1;
        std::vector<std::string_view> names;
    } late;                 // what has not been asked in this stay of the scene, because it would have disturbed
    double nextLateAt = 0;  // as Clock::GameTime
    int playedStay = -1;    // the latest stay of the scene in which the player has touched the open board
    double sinceTouch = 0;  // in seconds, also while a window lay over the board
    int64_t pausedAt = 0;   // as Clock::MsSinceBoot
    bool isRunning = false, isMovingOn = false;
};

}

extern template class Framework::Manager<Game::AutoPopUpUIQueue>;
