#pragma once
// The schedule as JSON text, the form in which the game keeps the server's last answer.
#include <string>
#include <string_view>

namespace Protocol {
class SGetResActivities;
}

namespace Game {

std::string WriteScheduleJson(const Protocol::SGetResActivities& schedule);
// Returns false, and leaves `schedule` alone, if the text is no schedule.
[[nodiscard]] bool ReadScheduleJson(std::string_view json, Protocol::SGetResActivities& schedule);

}
