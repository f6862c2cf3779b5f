#include "platform/device/Notifications.h"

#include <utility>

namespace Platform {

namespace {

std::vector<Notification> scheduled;
std::optional<Notification> openedBy;

}

void Notifications::Schedule(Notification notification) {
    Cancel(notification.id);
    scheduled.push_back(std::move(notification));
}

void Notifications::Cancel(int id) {
    std::erase_if(scheduled, [id](const Notification& notification) { return notification.id == id; });
}

void Notifications::Clear() {
    scheduled.clear();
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
