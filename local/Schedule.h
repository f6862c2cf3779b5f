#pragma once
// What operators do with the calendar of events; see Services. The caller holds the server's mutex.
#include <cstdint>
#include <string>

namespace Local {

class Game;

bool StartEventRun(Game& game, const std::string& type, int64_t lengthMs);
void SwitchCalendar(Game& game, bool isOn);

}
