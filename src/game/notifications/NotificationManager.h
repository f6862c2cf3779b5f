#pragma once

namespace Game {

// Decides which reminders the device shows while the player is away. They are scheduled when the game leaves the
// foreground and cleared when it returns.
class NotificationManager {
public:
    static constexpr const char* APP_NAME_KEY = "&key.NAME";

    static void RegistLocalNotifications();
    static void ClearNotifications();
};

}
