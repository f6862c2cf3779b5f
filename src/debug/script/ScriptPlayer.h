#pragma once
// Plays the game by a script: one command a line, through the same input path as a finger, with frames of 1/60 s as
// fast as the machine allows and clocks that only frames move. Each command answers with one line: "ok", "ok" and a
// JSON value, or "fail" and the reason.
#include <functional>
#include <iosfwd>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/Math.h"

namespace Platform {
class Node;
class Random;
}

namespace Game {

enum class WhenTired;

class ScriptPlayer {
public:
    // `onFrame` is called after each frame, to show it in a window for example.
    explicit ScriptPlayer(std::function<void()> onFrame = {}) : onFrame(std::move(onFrame)) {}

    // Plays a whole script. Returns 1 at the first failure of a line that does not begin with "try", otherwise 0.
    // The script begins at home, unless its first command is `launch`.
    // A line also fails if an error was logged that no `allow error` has announced.
    int Run(std::istream& commands, std::ostream& answers);

    // Tests call these directly. Failures are thrown as ScriptFailure.
    void WaitForLoading();  // passes the start up to home, or up to a window that asks the player something
    std::string Do(const std::string& line);  // returns what follows "ok"

private:
    struct Command;
    static const Command table[];
    using Words = std::vector<std::string>;

    void Step();
    void Pass(double seconds);
    void CheckLog();
    void GoHome();
    void GoToBoard();
    void Reach(const std::string& place, const std::function<bool()>& isThere);
    std::string LetSimplePlayerPlay(double seconds, WhenTired whenTired);
    void Press(Platform::Vec2 at, Platform::Vec2 slip = {});
    void PressByThumb(Platform::Vec2 middle, Platform::Random& dice);
    void Drag(Platform::Vec2 from, Platform::Vec2 to);

    std::string RunTime(const Words& words);
    std::string Until(const Words& words);
    std::string LetTimePass(const Words& words);
    std::string SetClock(const Words& words);
    std::string Tap(const Words& words);
    std::string DragNode(const Words& words);
    std::string Hold(const Words& words);
    std::string Release(const Words& words);
    std::string Finger(const Words& words);
    std::string Type(const Words& words);
    std::string Back(const Words& words);
    std::string Shot(const Words& words);
    std::string Show(const Words& words);
    std::string Expect(const Words& words);
    std::string Launch(const Words& words);
    std::string Allow(const Words& words);
    std::string Option(const Words& words);
    std::string Server(const Words& words);
    std::string PauseGame(const Words& words);
    std::string Resume(const Words& words);
    std::string Quit(const Words& words);
    std::string Kill(const Words& words);

    std::function<void()> onFrame;
    std::vector<std::string> allowedErrors;
    bool ended = false, isPaused = false, isKilled = false;
    bool isUnwatched = false;  // while the simple player plays
    Platform::Vec2 held;       // where the finger is
    double frameSeconds = 1 / 60.0;
};

}
