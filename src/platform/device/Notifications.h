#pragma once
// Reminders that the device shows while the game is away. The desktop keeps the list and shows none.
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Platform {

struct Notification {
    int id = 0;
    int64_t time = 0;  // device clock, UTC milliseconds
    std::string title, text;
    std::string data;  // comes back when it opens the program
};

class Notifications {
public:
    static void Schedule(Notification notification);  // takes the place of one with the same id
    static void Cancel(int id);
    static void Clear();  // all scheduled ones, and those shown already
    static const std::vector<Notification>& Scheduled();

    // The one whose tap brought the player here.
    static const std::optional<Notification>& OpenedBy();
    static void PretendOpenedBy(std::optional<Notification> notification);  // for tests and debug panels
};

}
