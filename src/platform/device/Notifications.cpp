#include "platform/device/Notifications.h"

#include <map>
#include <utility>

#include "platform/core/Clock.h"
#include "platform/core/Log.h"

namespace Platform {

namespace {

std::vector<Notification> scheduled;
std::optional<Notification> openedBy;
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
void Notifications::CancelDisplayed() {}  // the desktop displays none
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
