#include "debug/script/ScriptLines.h"

#include <istream>
#include <utility>
#include <vector>

#include "framework/DebugEntries.h"

namespace Game {

bool ScriptLines::Next(std::string& line) {
    do {
        if (!repeated.empty()) {
            line = std::move(repeated.front().text);
            number = repeated.front().number;
            repeated.pop_front();
        } else if (std::getline(script, line)) {
            number = ++read;
        } else {
            return false;
        }
        while (!line.empty() && (line.back() == '\r' || line.back() == ' ')) line.pop_back();
    } while (line.empty() || line[0] == '#');
    return true;
}

void ScriptLines::Repeat(int times) {
    std::vector<Line> block;
    int open = 1;
    for (std::string line;; block.push_back({line, number})) {
        if (!Next(line)) throw Framework::ScriptFailure("a repeat has no end");
        if (line.starts_with("repeat ")) ++open;
        if (line == "end" && --open == 0) break;
    }
    for (int i = 0; i < times; ++i) repeated.insert(repeated.begin(), block.begin(), block.end());
}

}
