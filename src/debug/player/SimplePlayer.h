#pragma once
// Plays the merge board as somebody does who merges whatever fits, with fingers on the glass like anybody else, and
// keeps the books meanwhile: after every deed the player owns exactly what it should have brought, the input is free
// and the log is clean. What is wrong ends the play with a ScriptFailure that tells what was done.
//
//   option play 60        # in a play script: a minute of game time
#include <functional>
#include <optional>
#include <string>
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

class MergeBoard;

class SimplePlayer {
public:
    struct Hands {
        std::function<void(Vec2 at)> press;
        std::function<void(Vec2 from, Vec2 to)> drag;
        std::function<void()> watch;  // for a frame
    };
    explicit SimplePlayer(Hands hands);

    JsonValue Play(double seconds);  // what was done how often

private:
    // Each is false when there is nothing of the kind to do.
    bool Merge();
    bool TapProducer();
    bool Collect();
    bool TakeReward();
    bool UseBag();
    bool Sell();
    bool OpenBubble();
    bool UseTool();
    bool Tidy();
    bool Fumble();

    void DragAway(Vec2 from, Vec2 to);
    std::optional<Booking> BookTool(int tool, int target) const;

    void Act();
    // The gesture and what it must bring. Right after another deed the board may still be busy: then it is done again.
    // False when the game asked and the player thought better of it.
    bool Do(std::string what, Booking booking, const std::function<void()>& gesture);
    bool SayYes();
    void Tap(std::string what, int cell, Booking booking);
    void Select(int cell);
    bool Press(std::string what, std::string_view window, std::string_view node, Booking booking);
    bool CanPress(std::string_view window, std::string_view node) const;
    void LeaveWindows();
    void Look();        // everything lies where it belongs
    void Read() const;  // the texts on the screen are some
    void Wait(double seconds);
    [[noreturn]] void Fail(const std::string& problem) const;

    MergeBoard& Board() const;
    Vec2 Place(int cell) const;  // on the screen
    std::string Name(int cell) const;
    std::vector<int> Cells(const std::function<bool(int cell)>& test) const;
    int Pick(const std::vector<int>& cells) {
        return cells[static_cast<size_t>(dice.Int(0, static_cast<int>(cells.size())))];
    }

    Hands hands;
    Random dice;
    OrderedMap<std::string, int> counts;
    std::vector<std::string> deeds;  // the last few
};

}
