#include "platform/device/Notifications.h"

#include <algorithm>
#include <map>
#include <utility>

#include "platform/core/Clock.h"
#include "platform/core/Log.h"

namespace Platform {

namespace {

std::vector<Notification> scheduled;
std::optional<Notification> displayed, openedBy;
std::map<std::string, NotificationChannel> notificationChannels;
bool areNotificationsAvailable = true;
int64_t permissionAskedInFrame = -1;

}

bool Notifications::Initialize() {
    return areNotificationsAvailable;
}
void Notifications::SetAvailable(bool value) {
    areNotificationsAvailable = value;
}
void Notifications::RequestPermission() {
    permissionAskedInFrame = Clock::FrameNumber();
}
bool Notifications::IsPermissionPending() {
    return permissionAskedInFrame == Clock::FrameNumber();
}

void Notifications::RegisterChannel(NotificationChannel channel) {
    std::string id = channel.id;
    notificationChannels[id] = std::move(channel);
}

bool Notifications::IsChannelEnabled(const std::string& id) {
    auto found = notificationChannels.find(id);
    return found != notificationChannels.end() && found->second.importance != NotificationChannel::Importance::None;
}

void Notifications::OpenChannelSettings(const std::string& id) {
    Log::Info("a phone would open the settings of the notification channel {0}", id);
}

CallbackList<const Notification&>& Notifications::Received() {
    static CallbackList<const Notification&> listeners;
    return listeners;
}

void Notifications::Schedule(Notification notification) {
    Cancel(notification.id);
    scheduled.push_back(std::move(notification));
}

void Notifications::Cancel(int id) {
    std::erase_if(scheduled, [id](const Notification& notification) { return notification.id == id; });
}

void Notifications::CancelScheduled() {
    scheduled.clear();
}
void Notifications::CancelDisplayed() {
    displayed.reset();
}
const Notification* Notifications::DisplayDue() {
    const int64_t now = Clock::DeviceMs();
    std::vector<Notification> due;
    for (const Notification& notification : scheduled)
        if (notification.time <= now) due.push_back(notification);
    if (due.empty()) return nullptr;
    std::erase_if(scheduled, [now](Notification& notification) {
        if (notification.time > now) return false;
        notification.time = now + notification.repeatMs;
        return notification.repeatMs <= 0;
    });
    displayed = *std::ranges::max_element(due, {}, &Notification::time);
    for (const Notification& notification : due) Received().Raise(notification);
    return displayed ? &*displayed : nullptr;
}
void Notifications::OpenDisplayed() {
    if (displayed) openedBy = std::exchange(displayed, std::nullopt);
}
const std::vector<Notification>& Notifications::Scheduled() {
    return scheduled;
}
const std::optional<Notification>& Notifications::OpenedBy() {
    return openedBy;
}
void Notifications::PretendOpenedBy(std::optional<Notification> notification) {
    openedBy = std::move(notification);
}

}
