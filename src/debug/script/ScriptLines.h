#pragma once
#include <deque>
#include <iosfwd>
#include <string>

namespace Game {

// The commands of a script, without blank lines and comments.
class ScriptLines {
public:
    explicit ScriptLines(std::istream& script) : script(script) {}
    bool Next(std::string& line);  // returns false after the last one
    // Plays the lines up to "end" that often before it goes on. They may hold repeats of their own. Throws a
    // ScriptFailure without an end.
    void Repeat(int times);

private:
    std::istream& script;
    std::deque<std::string> repeated;  // come before the rest of the script
};

}
