#pragma once
// Local notifications, shown while the game is in the background. The desktop version only keeps the list.
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Platform {

struct Notification {
    int id = 0;
    int64_t time = 0;  // device clock, UTC milliseconds
    std::string title, text;
    std::string data;  // handed back when the notification opens the game
};

class Notifications {
public:
    static void Schedule(Notification notification);  // replaces one with the same id
    static void Cancel(int id);
    static void Clear();  // all scheduled ones, and those shown already
    static const std::vector<Notification>& Scheduled();

    // Returns the notification that the player tapped to open the game.
    static const std::optional<Notification>& OpenedBy();
    static void PretendOpenedBy(std::optional<Notification> notification);  // for tests and debug panels
};

}
