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
}

namespace Game {

class ScriptPlayer {
public:
    // `onFrame` is called after each frame, for those who want to see it.
    ScriptPlayer(std::istream& commands, std::ostream& answers, std::function<void()> onFrame = {})
        : commands(commands), answers(answers), onFrame(std::move(onFrame)) {}
    // 0 when everything went well, 1 at the first failure of a line that does not begin with "try".
    int Run();

private:
    struct Command;
    static const Command table[];
    using Words = std::vector<std::string>;

    std::string Do(const std::string& line);  // what follows "ok"; failures are thrown
    void Step();
    void Pass(double seconds);
    void Press(Platform::Vec2 at);
    void Drag(Platform::Vec2 from, Platform::Vec2 to);

    std::string RunTime(const Words& words);
    std::string Until(const Words& words);
    std::string MoveClock(const Words& words);
    std::string Tap(const Words& words);
    std::string DragNode(const Words& words);
    std::string Hold(const Words& words);
    std::string Release(const Words& words);
    std::string Type(const Words& words);
    std::string Back(const Words& words);
    std::string Shot(const Words& words);
    std::string Show(const Words& words);
    std::string Expect(const Words& words);
    std::string Option(const Words& words);
    std::string Server(const Words& words);
    std::string PauseGame(const Words& words);
    std::string Resume(const Words& words);
    std::string Quit(const Words& words);
    std::string Kill(const Words& words);

    std::istream& commands;
    std::ostream& answers;
    std::function<void()> onFrame;
    bool ended = false, isPaused = false;
    Platform::Vec2 held;  // where the finger is
};

}
