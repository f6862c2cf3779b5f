#include "services/device/MobileNotificationManager.h"

#include "platform/core/Clock.h"
#include "sdk/native/SableNativeBridge.h"

namespace Game {

void MobileNotificationManager::Connect() {
    inited = Notifications::Initialize();
    if (!inited) return;
    CreateChannel({.id = "default",
                   .name = "Default",
                   .description = "Default channel",
                   .enableLights = true,
                   .enableVibration = true});
    RefreshData(/*refreshFlag=*/false);
    Notifications::Received().Add(
        {this, [this](const Notification& received) { OnNotificationReceived.Raise(received); }});
}

Routine MobileNotificationManager::Init(bool clearFlag) {
    if (inited) co_return;
    Connect();
    if (clearFlag) {
        ClearDisplayedNotifications();
        ClearScheduledNotifications();
    }
    co_await RequestNotificationPermission();
}

Routine MobileNotificationManager::Refresh(bool clearFlag) {
    if (inited)
        RefreshData(/*refreshFlag=*/false);
    else
        co_await Init(clearFlag);
}

Routine MobileNotificationManager::RequestNotificationPermission() {
    Notifications::RequestPermission();
    while (Notifications::IsPermissionPending()) co_await NextFrame();
}

void MobileNotificationManager::CreateChannel(NotificationChannel channel) {
    if (inited) Notifications::RegisterChannel(std::move(channel));
}

int MobileNotificationManager::SendNotification(int id, int64_t delayMs, std::string title, std::string message,
                                                NotificationOptions options) {
    if (!inited) return 0;
    Notifications::Schedule({.id = id,
                             .time = Clock::DeviceMs() + delayMs,
                             .title = std::move(title),
                             .text = std::move(message),
                             .data = std::move(options.userData),
                             .channel = std::move(options.channel),
                             .smallIcon = "notify_icon_small",
                             .largeIcon = std::move(options.largeIcon),
                             .color = options.color,
                             .repeatMs = options.repeats ? delayMs : 0,
                             .autoCancel = true,
                             .showsTime = true});
    return id;
}

bool MobileNotificationManager::GetAuthorizationStatus(const std::string& channel) const {
    return SableNativeBridge::IsUserNotificationEnabled() && Notifications::IsChannelEnabled(channel);
}

void MobileNotificationManager::OpenNotificationSettings(const std::string& channel) const {
    if (SableNativeBridge::IsUserNotificationEnabled())
        Notifications::OpenChannelSettings(channel);
    else
        SableNativeBridge::OpenNotifycationSetting();
}

void MobileNotificationManager::RefreshData(bool refreshFlag) {
    if (!Notifications::OpenedBy() && !refreshFlag) return;
    lastNotificationData = LastResponded();
    lastRespondedTime = Clock::DeviceMs();
    OnNotificationResponded.Raise(GetLastRespondedNotificationId(), GetLastRespondedNotificationData());
}

}
