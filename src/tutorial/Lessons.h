#pragma once
// The steps of the guide table that share a number in its column `lesson` teach one event. An event's board teaches
// apart from its other windows.
#include <vector>

namespace Config {
struct TableGuide;
}

namespace Game::Lessons {

// Returns what is skipped with a step: those that its row lists, and all that follow it in its lesson.
std::vector<const Config::TableGuide*> SkippedWith(const Config::TableGuide& row);
// Who has learned or skipped a whole lesson is spared the steps that a later version adds to it.
void KeepLearned();
// Lets a step start again. For debug options and tests.
void Forget(int step);

}
