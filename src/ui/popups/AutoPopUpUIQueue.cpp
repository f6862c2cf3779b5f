#include "ui/popups/AutoPopUpUIQueue.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <set>
#include <utility>

#include "framework/DebugSwitches.h"
#include "framework/Registry.h"
#include "framework/SceneFsm.h"
#include "platform/core/Clock.h"
#include "platform/core/Guard.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "platform/time/Timers.h"
#include "ui/popups/GuideState.h"
#include "ui/popups/OfferTurns.h"
#include "ui/popups/PopUpOrder.h"
#include "ui/popups/Unasked.h"
#include "ui/popups/WindowsSinceMerge.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

bool TellsEnd(std::string_view name) {
    const AutoPopUp* popUp = Registry<AutoPopUp>::Find(&AutoPopUp::name, name);
    return popUp && popUp->tellsEnd;
}

bool Sells(std::string_view name) {
    const AutoPopUp* popUp = Registry<AutoPopUp>::Find(&AutoPopUp::name, name);
    return popUp && popUp->sells();
}

// Returns the list of a moment and, at home, after it those that no list names. Nobody is greeted by a new season
// before the old one has said goodbye. What asks for money comes last, and begins with what has waited longest.
std::vector<std::string_view> PopUpsOf(AutoPopUpUIQueue::AutoType moment) {
    using enum AutoPopUpUIQueue::AutoType;
    std::vector<std::string_view> names = PopUpOrder(moment);
    if (moment == Login || moment == BackHome)
        for (const AutoPopUp& popUp : Registry<AutoPopUp>::All())
            if (popUp.comesLast && std::ranges::count(names, popUp.name) == 0) names.push_back(popUp.name);
    std::ranges::stable_partition(names, TellsEnd);
    const auto offers = std::ranges::stable_partition(names, std::not_fn(Sells));
    std::ranges::stable_sort(offers, {}, OfferTurns::LastOf);
    return names;
}

// Limits the pop-ups of one run, by AutoType. The timed check has a short list and shows all that are due.
constexpr int autoPopNum[] = {3, 3, 3, 3, 3, 999};

constexpr double timeToPlay = 60;  // between what opens by itself on the board

bool IsAnyWindowOpen() {
    return std::ranges::any_of(UIManager::Instance().ShownWindows(), &UIWindow::LiesOverScreen);
}

// A window is open, or an ending is being told, a lesson or a dialogue.
bool IsScreenTaken() {
    return IsAnyWindowOpen() || WindowTurn::IsTaken() || GuideState::Get().IsShowingGuide() ||
           StoryState::Get().IsShowingStory();
}

}

void AutoPopUpUIQueue::InitImmediately() {
    WindowsSinceMerge::Instance();  // counts from now on
}

void AutoPopUpUIQueue::CheckNames() {
    std::set<std::string_view> listed;
    for (int moment = 0; moment <= static_cast<int>(AutoType::GameTimeCheck); ++moment)
        for (std::string_view name : PopUpOrder(static_cast<AutoType>(moment))) listed.insert(name);
    for (const AutoPopUp& popUp : Registry<AutoPopUp>::All())
        if (!listed.contains(popUp.name) && !popUp.comesLast)
            Log::Error("no moment of play has a pop-up {0}; begin its name with the key of its event", popUp.name);
}

Task<> AutoPopUpUIQueue::AutoPopUILogic(AutoType type, Callback<> action) {
    TaskSource<> end;
    Start(this, AutoPopUIs(PopUpsOf(type), autoPopNum[static_cast<int>(type)], std::move(action), end));
    return end.GetTask();
}

bool AutoPopUpUIQueue::IsCurrent(Run run) const {
    return run.number == runs && run.stay == SceneFsm::Stay();
}

bool AutoPopUpUIQueue::MayGoOn(Run run) const {
    return IsCurrent(run) && !GuideState::Get().IsShowingGuide();
}

Routine AutoPopUpUIQueue::AutoPopUIs(std::vector<std::string_view> names, int limit, Callback<> action,
                                     TaskSource<> end) {
    Run run{++runs, SceneFsm::Stay()};
    isRunning = true;
    co_await Walk(run, &names, limit);
    co_await AutoPopCustomUILogic(run);  // also when the list has ended early
    if (run.number == runs) isRunning = false;
    if (IsCurrent(run) && action) action();
    end.Complete();
}

Routine AutoPopUpUIQueue::Walk(Run run, const std::vector<std::string_view>* names, int limit) {
    int shown = 0;
    for (std::string_view name : *names) {
        if (!customPopUps->empty()) co_await AutoPopCustomUILogic(run);
        // A finger may be pressing Play, or have opened the shop.
        while ((IsScreenTaken() || !Input::Touches().empty()) && MayGoOn(run)) co_await EndOfFrame();
        if (run.stay != SceneFsm::Stay()) co_return;
        if (!MayGoOn(run) || IsPlayerBusy()) co_return Postpone({std::ranges::find(*names, name), names->end()});
        // Whoever has seen enough is still let into one event that they could not join otherwise.
        if (WindowsSinceMerge::Instance().AreEnough() && (shown > 0 || std::ranges::count(WaysIn(), name) == 0)) {
            Postpone({&name, 1});
            continue;
        }
        std::erase(late.names, name);
        const AutoPopUp* popUp = Registry<AutoPopUp>::Find(&AutoPopUp::name, name);
        if (!popUp || (popUp->needsNoEvent && DebugSwitches::Instance().holdsLevelPopUps)) continue;
        const bool sells = popUp->sells();
        if (sells && OfferTurns::HasOneBeen()) continue;
        bool hasOpened = false;
        Guarded("an automatic pop-up", [&] { hasOpened = popUp->popAction(); });
        if (!hasOpened) continue;
        if (sells) OfferTurns::Note(name);
        if (SceneFsm::Current() == StatusType::Game) nextLateAt = Clock::GameTime() + timeToPlay;
        opened.Raise(name);
        co_await CheckUINamesDisable(run);
        if (++shown == limit) co_return;
    }
}

void AutoPopUpUIQueue::Postpone(std::span<const std::string_view> names) {
    if (late.stay != SceneFsm::Stay()) late = {SceneFsm::Stay(), {}};
    std::ranges::copy_if(names, std::back_inserter(late.names),
                         [this](std::string_view name) { return std::ranges::count(late.names, name) == 0; });
}

Routine AutoPopUpUIQueue::CheckUINamesDisable(Run run) {
    WindowTurn turn;
    // While the input is locked, the next window would take no touch, and another of this pop-up may follow.
    for (bool isWaiting = true; isWaiting && MayGoOn(run);) {
        isWaiting = IsAnyWindowOpen() || Input::IsLocked();
        isMovingOn = !isWaiting;
        co_await EndOfFrame();
    }
    isMovingOn = false;
}

Routine AutoPopUpUIQueue::AutoPopCustomUILogic(Run run) {
    while (!customPopUps->empty() && MayGoOn(run)) {  // the next run serves the others
        if (IsScreenTaken()) {
            co_await EndOfFrame();  // the player may leave meanwhile, and their queue with them
            continue;
        }
        const Callback<> next = std::move(customPopUps->front());
        customPopUps->pop_front();
        Guarded("a queued pop-up", next);
        co_await CheckUINamesDisable(run);
    }
}

void AutoPopUpUIQueue::PopCustomUI(Callback<> action) {
    customPopUps->push_back(std::move(action));
    if (!isRunning) Start(this, AutoPopUIs({}, 0, {}, {}));
}

void AutoPopUpUIQueue::TaskFinishPopUIViewLogic(Callback<> animEnd) {
    After(Presence::Owner(), 2, [this, animEnd = std::move(animEnd)] {
        bool isStillThere = SceneFsm::Current() == StatusType::Game;
        if (isStillThere && UIManager::Instance().CanShowOtherWindows()) AutoPopUILogic(AutoType::TaskFinish, animEnd);
    });
}

// Some events can be joined only through what opens on the way to the board, and may begin while the player is there.
// They come now, and so does what had to wait, with some time to play after each. What had to wait is asked once: a
// ranking whose server does not answer would come every minute.
void AutoPopUpUIQueue::GameTimeCheckPopUIView(Callback<> animEnd) {
    constexpr int oneAtATime = 1;
    if (SceneFsm::Current() != StatusType::Game || !MayOpen(Unasked::News)) return;
    if (Clock::GameTime() < nextLateAt) return void(AutoPopUILogic(AutoType::GameTimeCheck, std::move(animEnd)));
    nextLateAt = Clock::GameTime() + timeToPlay;
    Postpone(WaysIn());
    Start(this, AutoPopUIs(late.names, oneAtATime, std::move(animEnd), {}));
}

// Whoever closes a window comes back to go on with the board, so that is no rest. Somebody on the way to the board has
// not begun yet, nor during a lesson or while a prize still flies: more than one window may greet them.
void AutoPopUpUIQueue::OnFrame() {
    if (SceneFsm::Current() != StatusType::Game) return;
    const bool isTouching = !Input::Touches().empty();
    if (isTouching && !IsScreenTaken()) playedStay = SceneFsm::Stay();
    sinceTouch = isTouching || Input::BackPressed() ? 0 : sinceTouch + Clock::FrameTime();
}

// A phone may keep the game for days, and the player on the board. Whoever comes back there has rested.
void AutoPopUpUIQueue::OnPause(bool paused) {
    constexpr int64_t away = 5 * 60'000;
    if (paused) return void(pausedAt = Clock::MsSinceBoot());
    const int64_t gone = Clock::MsSinceBoot() - pausedAt;
    if (gone < away || SceneFsm::Current() != StatusType::Game) return;
    sinceTouch += static_cast<double>(gone) / 1000;
    AutoPopUILogic(AutoType::EnterGame);
}

bool AutoPopUpUIQueue::IsPlayerBusy() const {
    constexpr double calm = 10;
    return IsScreenTaken() || !Input::Touches().empty() || (playedStay == SceneFsm::Stay() && sinceTouch < calm);
}

bool MayOpen(Unasked what) {
    return UIManager::Instance().CanShowOtherWindows() && !IsScreenTaken() && Input::Touches().empty() &&
           (what < Unasked::News || !AutoPopUpUIQueue::Instance().IsPlayerBusy()) &&
           (what < Unasked::Invitation || !WindowsSinceMerge::Instance().AreEnough());
}

}

template class Framework::Manager<Game::AutoPopUpUIQueue>;
