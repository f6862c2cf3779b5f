#pragma once
// Plays the game with taps and drags only (`option play 60`) and keeps the books meanwhile: after every action the
// player owns exactly what it should have brought, the input is free and the log is clean. Anything else ends the play
// with a ScriptFailure that lists the last actions.
//
// It knows no feature. Each teaches it in a file of its own, which the build finds by its name; see BoardHabits.cpp:
//
//   feature.Add(PlayerHabit{"orders served", UINameConst::MergeMain, 50, ServeOrder});
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "debug/player/Belongings.h"
#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/core/Random.h"
#include "platform/data/JsonValue.h"
#include "platform/data/OrderedMap.h"

namespace Platform {
class Node;
}

namespace Game {

class SimplePlayer;
class UIWindow;

// Something the player may choose to do while a window is shown and no pop-up covers it.
struct PlayerHabit {
    const char* name;  // the result of the play counts it under this name
    std::string_view window;
    int weight;                     // merging has 40
    bool (*follow)(SimplePlayer&);  // returns false if there is nothing of the kind to do
};

// Something the game demands, such as a tutorial step or a dialogue. Duties come before habits and closing pop-ups.
struct PlayerDuty {
    const char* name;
    bool (*follow)(SimplePlayer&);  // returns false if it is not due
    bool (*isComing)() = nullptr;   // while true, the player drops the habit that it is following
};

// A check that runs now and then while a window is shown, when all motion has settled. It reports through Fail.
struct PlayerCheck {
    std::string_view window;
    void (*look)(SimplePlayer&);
};

// Something that the player watches with locked input for longer than usual, such as a place being built.
struct PlayerShow {
    bool (*isPlaying)();
};

// A screen, bar or passing notice. The player closes all other windows with the back key.
struct StayingWindow {
    std::string_view path;
};

enum class WhenTired { TakeBreak, Stop };  // what the player does when it is out of energy

class SimplePlayer {
public:
    static constexpr double Patience = 0.6;  // seconds for which input may be locked after an action

    struct Hands {
        std::function<void(Vec2 at)> press;
        std::function<void(Vec2 from, Vec2 to)> drag;
        std::function<void()> watch;  // lets one frame pass
    };
    explicit SimplePlayer(Hands hands);

    JsonValue Play(double seconds,
                   WhenTired whenTired = WhenTired::TakeBreak);  // returns how often each thing was done

    // --- For habits, duties and checks

    // Makes the gesture and checks that it brought what the booking says. If the game was still busy, the gesture is
    // repeated once. Returns false if the game asked for confirmation and the player declined.
    bool Do(std::string what, Booking booking, const std::function<void()>& gesture);
    bool Press(std::string what, std::string_view window, std::string_view node, Booking booking);
    bool Press(std::string what, const Node& node,
               Booking booking = {});  // if it is gone by the second time, not again
    bool CanPress(std::string_view window, std::string_view node) const;
    // The window on top, or null. The currency bar does not count: it may lie above the window that it serves.
    static UIWindow* FrontWindow();
    static bool IsInFront(std::string_view window);
    static bool IsCovered(const UIWindow& window);  // a pop-up lies above it
    // Presses the button of an event's start window. Returns false if that is not in front.
    bool TakeUp(std::string what, std::string_view startWindow, std::string_view button = "Root/Button");
    // Repeats a step, usually the back key, until another window is in front. Fails after twenty seconds.
    void SeeOut(std::string_view window, const std::function<void()>& step = {});
    // Drops the habit if a window has opened by itself meanwhile, or if the habit's own has gone, as on the way home.
    void GiveWayToPopUp() const;
    void Wait(double seconds);
    void Count(const std::string& name) { ++counts[name]; }
    void Note(std::string deed);  // for the story of a failure; Do does it, too
    bool StopsInsteadOfBreak();   // for whoever is out of energy; the player only looks round once more
    int Pick(const std::vector<int>& choices) {
        return choices[static_cast<size_t>(dice.Int(0, static_cast<int>(choices.size())))];
    }
    [[noreturn]] void Fail(const std::string& problem) const;

    Hands hands;
    Random dice;  // while a habit is followed, its own

private:
    void WaitForInput();
    bool DoDuty();
    void Act();
    Random DiceOf(const PlayerHabit& habit) const;
    bool Follow(const PlayerHabit& habit, Random ownDice);
    bool IsInterrupted() const;
    bool SayYes();
    void LeaveWindows();
    void Look();
    void Read() const;  // checks that no text on the screen is a bare key

    const uint32_t seed = Random::NewSeed();
    uint32_t turn = 0;
    OrderedMap<std::string, int> counts;
    WhenTired whenTired = {};
    double end = 0;
    const PlayerHabit* current = nullptr;  // the habit that is being followed
    std::vector<std::string> deeds;        // the last few
};

}
