#include "debug/player/SimplePlayer.h"

#include <algorithm>
#include <cmath>

#include "debug/player/Diary.h"
#include "debug/script/ScriptWorld.h"
#include "framework/Registry.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "store/balloon/MergeMainBalloon.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

bool IsBalloonFlying() {
    const MergeMainBalloon* balloon = MergeMainBalloon::Instance();
    return balloon && balloon->IsMoving() && balloon->GetNode().IsActive();
}

// Returns the shown windows that the player will close, the front one last.
std::vector<UIWindow*> PopUps() {
    auto windows = UIManager::Instance().ShownWindows();
    std::erase_if(windows, [](UIWindow* window) {
        return Registry<StayingWindow>::Find(&StayingWindow::path, window->WindowName()) != nullptr;
    });
    return windows;
}

struct Interruption {};

bool IsWindowShown(std::string_view path) {
    return std::ranges::any_of(UIManager::Instance().ShownWindows(),
                               [&](UIWindow* window) { return window->WindowName() == path; });
}

bool IsShowPlaying() {
    return IsWindowShown(UINameConst::UIPopupReward) ||
           std::ranges::any_of(Registry<PlayerShow>::All(), [](const PlayerShow& show) { return show.isPlaying(); });
}

}

SimplePlayer::SimplePlayer(Hands hands) : hands(std::move(hands)), dice(Random::NewSeed()) {}

JsonValue SimplePlayer::Play(double seconds, WhenTired then) {
    Log::ClearEntries();
    whenTired = then;
    if (double lost = Diary::Instance().CompareWithLastRun()) counts["seconds lost"] = static_cast<int>(lost);
    int done = 0;
    for (end = Clock::GameTime() + seconds; Clock::GameTime() < end; Wait(dice.Float(0, 0.7f))) {
        if (IsShowPlaying()) WaitForInput();
        if (DoDuty()) continue;
        LeaveWindows();
        Act();
        if (++done % 40 == 0) Look();
    }
    Look();
    JsonValue all(JsonValue::Kind::Object);
    for (const auto& [name, count] : counts) all.Set(name, count);
    return all;
}

bool SimplePlayer::StopsInsteadOfBreak() {
    constexpr double lastLook = 30;
    if (whenTired == WhenTired::TakeBreak) return false;
    end = std::min(end, Clock::GameTime() + lastLook);
    return true;
}

bool SimplePlayer::DoDuty() {
    for (const PlayerDuty& duty : Registry<PlayerDuty>::All()) {
        if (!duty.follow(*this)) continue;
        Count(duty.name);
        hands.watch();
        return true;
    }
    return false;
}

// Each habit throws its own dice, so that one more of them, or one that finds nothing to do, leaves the turns of all
// others as they were.
Random SimplePlayer::DiceOf(const PlayerHabit& habit) const {
    uint32_t hash = seed + turn;
    for (char letter : std::string_view(habit.name)) hash = (hash ^ static_cast<uint8_t>(letter)) * 16777619;
    return Random(hash);
}

// Follows the first habit that finds something to do. The odds of who comes first are as the weights.
void SimplePlayer::Act() {
    struct Turn {
        double time;
        const PlayerHabit* habit;
        Random dice;
    };
    ++turn;
    std::vector<Turn> turns;
    for (const PlayerHabit& habit : Registry<PlayerHabit>::All()) {
        if (!IsWindowShown(habit.window)) continue;
        Random own = DiceOf(habit);
        const double time = -std::log(own.Float(0, 1)) / habit.weight;
        turns.push_back({time, &habit, own});
    }
    std::ranges::sort(turns, {}, &Turn::time);
    for (const Turn& next : turns)
        if (Follow(*next.habit, next.dice)) return;
    ++counts["idle"];
    Wait(5);
}

bool SimplePlayer::Follow(const PlayerHabit& habit, Random ownDice) {
    bool hasActed = true;
    current = &habit;
    std::swap(dice, ownDice);
    try {
        GiveWayToPopUp();  // the habit before this one may have taken its time to find nothing
        if ((hasActed = habit.follow(*this))) Count(habit.name);
    } catch (const Interruption&) {
        Count("interrupted");
    }
    std::swap(dice, ownDice);
    current = nullptr;
    return hasActed;
}

bool SimplePlayer::IsInterrupted() const {
    return current && std::ranges::any_of(Registry<PlayerDuty>::All(),
                                          [](const PlayerDuty& duty) { return duty.isComing && duty.isComing(); });
}

void SimplePlayer::GiveWayToPopUp() const {
    if (current && (!PopUps().empty() || !IsWindowShown(current->window))) throw Interruption();
}

// ---- Doing it

void SimplePlayer::Note(std::string deed) {
    if (deeds.size() == 8) deeds.erase(deeds.begin());
    deeds.push_back(std::move(deed));
}

bool SimplePlayer::Do(std::string what, Booking booking, const std::function<void()>& gesture) {
    if (IsInterrupted()) throw Interruption();
    Note(std::move(what));
    bool mustChange = !booking.change.empty() || !booking.oneOf.empty();
    const Booking idle{.perhaps = OfItself()};
    for (const Amounts& self : idle.perhaps) booking.perhaps.push_back(self);

    Amounts before = CountBelongings();
    auto change = [&] { return Sum(CountBelongings(), before, -1); };
    // Energy may come back in the very moment of a touch that did nothing.
    auto hasMissed = [&] {
        Amounts found = change();
        return found.empty() || (!booking.Explains(found) && idle.Explains(found));
    };
    auto attempt = [&] {
        gesture();
        if (IsInterrupted() && hasMissed()) throw Interruption();  // the touch may not have got through
    };
    attempt();
    if (mustChange && hasMissed() && PopUps().empty()) {
        ++counts["done twice"];
        Wait(Patience);
        while (IsBalloonFlying() && PopUps().empty()) Wait(Patience);  // It may have taken the touch.
        attempt();
    }
    // A window came instead: a question, or something that was in the way.
    bool isDone = !mustChange || PopUps().empty() || booking.Explains(change()) || SayYes();
    if (IsInterrupted() && hasMissed()) throw Interruption();  // an ad may have covered the question
    if (!isDone) booking.change.clear(), booking.oneOf.clear();
    if (!booking.Explains(change())) Fail("this brought " + ToText(change()) + ", and not " + ToText(booking.change));

    WaitForInput();
    if (auto entries = Log::Entries(); !entries.empty()) Fail("the log says: " + entries.front().text);
    if (!isDone) LeaveWindows();
    return isDone;
}

void SimplePlayer::WaitForInput() {
    constexpr double longestShow = 15;
    constexpr int roundingFrames = 3;  // each of the game's waits ends with a whole frame
    double begun = Clock::GameTime(), since = begun;
    std::string reason;
    for (; Input::IsLocked(); hands.watch()) {
        // A lesson may begin just when a move has been shown.
        std::string now = Input::LockReasons().front();
        bool isNext = std::exchange(reason, now) != now;
        if ((isNext || IsShowPlaying()) && Clock::GameTime() - begun < longestShow) since = Clock::GameTime();
        if (Clock::GameTime() - since > Patience + roundingFrames * Clock::FrameTime())
            Fail("the input is not free: " + Input::LockReasons().front());
    }
}

// The game asks whether it shall be done. Some think again.
bool SimplePlayer::SayYes() {
    const Ref<UIWindow> question = PopUps().back();
    Node* yes = question->GetNode().FindDeep("ButtonNew");
    if (!yes) return false;
    ++counts[question->WindowName()];
    Wait(Patience);
    if (dice.Int(0, 4) == 0) return false;
    if (PopUps().empty() || PopUps().back() != question) return false;  // a new level has come in between
    hands.press(ScriptWorld::Middle(*yes));
    Wait(Patience);
    return !question || !IsCovered(*question);  // it may also have come under the finger
}

bool SimplePlayer::Press(std::string what, std::string_view window, std::string_view node, Booking booking) {
    return Do(std::move(what), std::move(booking),
              [&] { hands.press(ScriptWorld::Middle(ScriptWorld::FindNode(std::string(window), std::string(node)))); });
}

bool SimplePlayer::Press(std::string what, const Node& node, Booking booking) {
    return Do(std::move(what), std::move(booking), [this, target = Ref<const Node>(&node)] {
        if (target) hands.press(ScriptWorld::Middle(*target));
    });
}

bool SimplePlayer::CanPress(std::string_view window, std::string_view node) const {
    UIWindow* shown = UIManager::Instance().GetOpenedWindowByPath(window);
    const Node* found = shown ? shown->GetNode().Find(node) : nullptr;
    return found && ScriptWorld::IsFree(*found);
}

UIWindow* SimplePlayer::FrontWindow() {
    auto shown = UIManager::Instance().ShownWindows();
    std::erase_if(shown, [](UIWindow* window) { return window->WindowName() == UINameConst::UICurrencyGroup; });
    return shown.empty() ? nullptr : shown.back();
}

bool SimplePlayer::IsInFront(std::string_view window) {
    return FrontWindow() && FrontWindow()->WindowName() == window;
}

bool SimplePlayer::IsCovered(const UIWindow& window) {
    const auto shown = UIManager::Instance().ShownWindows();
    const auto popUps = PopUps();
    return !popUps.empty() && std::ranges::find(shown, popUps.back()) > std::ranges::find(shown, &window);
}

bool SimplePlayer::TakeUp(std::string what, std::string_view startWindow, std::string_view button) {
    if (!IsInFront(startWindow)) return false;
    Wait(Patience);  // until it has opened
    if (!CanPress(startWindow, button)) return false;
    Press(std::move(what), startWindow, button, {});
    Wait(Patience);
    return true;
}

void SimplePlayer::SeeOut(std::string_view window, const std::function<void()>& step) {
    constexpr double patience = 20;
    Count(std::string(window));
    for (double since = Clock::GameTime(); IsInFront(window);) {
        if (Clock::GameTime() - since > patience) Fail(std::string(window) + " stays");
        if (step) {
            step();
            continue;
        }
        Input::FeedBack();
        Wait(Patience);
    }
}

void SimplePlayer::LeaveWindows() {
    constexpr int mostInARow = 50;
    int seen = 0;
    for (auto windows = PopUps(); !windows.empty(); windows = PopUps()) {
        if (DoDuty()) continue;
        windows = PopUps();  // a duty may have waited in vain while one closed by itself
        if (windows.empty()) break;
        if (++seen > mostInARow) Fail("the pop-ups never end");
        std::string name = windows.back()->WindowName();
        const Ref<UIWindow> window = windows.back();  // the next one may have the same name
        auto isInFront = [&] { return !PopUps().empty() && PopUps().back() == window.Get(); };
        ++counts[name];
        Wait(Patience);
        Read();
        WaitForInput();              // a lock swallows the back key too
        if (!isInFront()) continue;  // a pop-up has opened by itself meanwhile
        bool isCovered = UIManager::Instance().ShownWindows().back()->WindowName() != name;
        Do("left " + name, {}, [] { Input::FeedBack(); });
        if (isCovered) {  // a passing notice may have taken the key
            Wait(Patience);
            if (isInFront()) Input::FeedBack();
        }
        auto closes = [&] {
            for (double since = Clock::GameTime(); isInFront() && Clock::GameTime() - since <= 2;) hands.watch();
            if (isInFront()) WaitForInput();
            return !isInFront();
        };
        // A lock, an opening animation or a show may have swallowed the key, or a dialogue has begun above the window.
        constexpr int mostTries = 3;
        for (int tries = 1; !closes() && !DoDuty(); ++tries) {
            if (tries == mostTries) Fail("it stays");
            ++counts["back twice"];
            Input::FeedBack();
        }
        Wait(0.1);  // another one may follow
    }
}

// ---- Looking

void SimplePlayer::Look() {
    Wait(1.5);  // until all has settled
    for (const PlayerCheck& check : Registry<PlayerCheck>::All())
        if (IsWindowShown(check.window)) check.look(*this);
    Read();
}

void SimplePlayer::Read() const {
    for (UIWindow* window : UIManager::Instance().ShownWindows())
        for (const Text* text : window->GetNode().GetInChildren<Text>(false))
            if (text->GetText().find('_') != std::string::npos && text->GetText().find(' ') == std::string::npos)
                Fail("this is no text: " + text->GetText());
}

void SimplePlayer::Wait(double seconds) {
    for (double end = Clock::GameTime() + seconds; Clock::GameTime() < end;) hands.watch();
}

void SimplePlayer::Fail(const std::string& problem) const {
    std::string story;
    for (const std::string& deed : deeds) story += (story.empty() ? "" : "; ") + deed;
    throw ScriptFailure(story + ": " + problem);
}

}
