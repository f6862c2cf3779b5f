#pragma once
// Local notifications, shown while the game is in the background. On the desktop the task bar shows them, until the
// program ends.
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "platform/core/Callback.h"

namespace Platform {

struct Notification {
    int id = 0;
    int64_t time = 0;  // device clock, UTC milliseconds
    std::string title, text;
    std::string data;  // handed back when the notification opens the game
    std::string channel, smallIcon, largeIcon;
    uint32_t color = 0;    // red in the lowest byte, alpha in the highest
    int64_t repeatMs = 0;  // 0: it is shown once
    bool autoCancel = false, showsTime = false;
};

struct NotificationChannel {
    enum class Importance { None = 0, Low = 2, Default = 3, High = 4 };
    std::string id, name, description;
    Importance importance = Importance::Default;
    bool enableLights = false, enableVibration = false;
    std::vector<int64_t> vibrationPattern;
    bool canBypassDnd = false, showsBadge = true;
};

class Notifications {
public:
    static bool Initialize();              // returns false if the device refuses
    static void SetAvailable(bool value);  // for tests; true at start
    // Asks the player. The desktop's answer is pending until the next frame.
    static void RequestPermission();
    static bool IsPermissionPending();

    static void RegisterChannel(NotificationChannel channel);
    static bool IsChannelEnabled(const std::string& id);
    static void OpenChannelSettings(const std::string& id);

    static void Schedule(Notification notification);  // replaces one with the same id
    static void Cancel(int id);
    static void CancelScheduled();
    static void CancelDisplayed();
    static const std::vector<Notification>& Scheduled();
    static CallbackList<const Notification&>& Received();  // one came due while the game was running

    // For the program's window: displays those that have come due, and returns the latest of them or null. The player
    // who then comes back has opened the game by it.
    static const Notification* DisplayDue();
    static void OpenDisplayed();

    // Returns the notification that the player tapped to open the game.
    static const std::optional<Notification>& OpenedBy();
    static void PretendOpenedBy(std::optional<Notification> notification);  // for tests and debug panels
};

}
