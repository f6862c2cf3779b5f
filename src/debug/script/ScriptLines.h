#pragma once
#include <deque>
#include <iosfwd>
#include <string>

namespace Game {

// The commands of a script, without blank lines and comments.
class ScriptLines {
public:
    explicit ScriptLines(std::istream& script) : script(script) {}
    bool Next(std::string& line);          // returns false after the last one
    int Number() const { return number; }  // of the line that came last, counted as an editor does
    // Plays the lines up to "end" that often before it goes on. They may hold repeats of their own. Throws a
    // ScriptFailure without an end.
    void Repeat(int times);

private:
    struct Line {
        std::string text;
        int number;
    };
    std::istream& script;
    std::deque<Line> repeated;  // come before the rest of the script
    int read = 0, number = 0;
};

}
