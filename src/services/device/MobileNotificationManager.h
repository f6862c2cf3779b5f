#pragma once
// The game's side of the device's local notifications: set-up, the channel, sending, cancelling and permission.
// NotificationManager decides what to send.
#include <optional>
#include <string>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/device/Notifications.h"
#include "platform/time/Routine.h"

namespace Game {

using MobileNotification = Platform::Notification;

struct NotificationOptions {
    uint32_t color = 0;  // red in the lowest byte, alpha in the highest
    std::string userData, largeIcon;
    bool repeats = false;
    std::string channel = "default";
};

class MobileNotificationManager : public Singleton<MobileNotificationManager> {
public:
    Routine Init(bool clearFlag);
    Routine Refresh(bool clearFlag);
    Routine RequestNotificationPermission();
    void AddAttachment(int /*id*/, const std::string& /*url*/) {}  // this platform shows no attachments
    void CreateChannel(NotificationChannel channel);

    // Returns `id`, or 0 if the device has refused the initialisation.
    int SendNotification(int id, int64_t delayMs, std::string title, std::string message, NotificationOptions options);
    void CancelScheduledNotification(int id) { Notifications::Cancel(id); }
    void ClearScheduledNotifications() { Notifications::CancelScheduled(); }
    void ClearDisplayedNotifications() { Notifications::CancelDisplayed(); }

    bool GetAuthorizationStatus(const std::string& channel) const;
    void OpenNotificationSettings(const std::string& channel) const;

    // Reports the notification that opened the game. With `refreshFlag` it reports even if there is no new one.
    void RefreshData(bool refreshFlag);
    int GetLastRespondedNotificationId() const { return LastResponded().id; }
    std::string GetLastRespondedNotificationData() const { return LastResponded().data; }

    CallbackList<const MobileNotification&> OnNotificationReceived;
    CallbackList<int /*id*/, const std::string& /*data*/> OnNotificationResponded;
    int64_t lastRespondedTime = 0;  // device milliseconds

private:
    void Connect();
    MobileNotification LastResponded() const { return Notifications::OpenedBy().value_or(lastNotificationData); }

    bool inited = false;
    MobileNotification lastNotificationData;
};

}
