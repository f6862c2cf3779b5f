/*
 * Gives the services their nodes, health, delayed answers and journal. The node's name doubles as
 * the prefix of the preference keys, which ties Create, Find, SetHealth and Connect together.
 */
#include "platform/device/services/DeviceService.h"

#include <stdexcept>

#include "platform/App.h"
#include "platform/data/Digest.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceFacts.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"

namespace Platform {

namespace {

constexpr size_t journalLines = 200;

// This is the name of the service's node, and the beginning of its preference keys.
std::string ServiceKey(std::string_view service) {
    return "device." + std::string(service);
}

}

Component& DeviceServiceBase::Create(std::string_view service, const ComponentType& type) {
    // During quitting the node gets no parent, so a search from the root does not find it, and
    // Destroy follows the attach.
    Node* node = Node::Create(ServiceKey(service), App::IsQuitting() ? nullptr : &Node::Root());
    Component& created = *node->Attach(type);
    if (App::IsQuitting()) node->Destroy();
    return created;
}

DeviceServiceBase* DeviceServiceBase::Find(std::string_view service) {
    Node* node = Node::Root().Find(ServiceKey(service));
    return node ? node->Get<DeviceServiceBase>() : nullptr;
}

void DeviceServiceBase::SetHealth(std::string_view service, Health health) {
    Preferences::SetInt(ServiceKey(service) + ".health", static_cast<int>(health));
}

bool DeviceServiceBase::Connect() const {
    // SetHealth writes the same key, such as "device.consent.health", so renaming the node would
    // break the link. The value is read afresh on each call.
    auto health = static_cast<Health>(Preferences::GetInt(PreferenceKey("health")));
    if (health == Health::Throws) throw std::runtime_error(GetNode().Name() + " has crashed");
    return health == Health::Well;
}

void DeviceServiceBase::Later(std::function<void()> answer, double seconds) {
    After(this, seconds, std::move(answer), ClockKind::Real);
}

std::string DeviceServiceBase::PreferenceKey(std::string_view name) const {
    return Format("{0}.{1}", GetNode().Name(), name);
}

std::string DeviceServiceBase::InstallId(std::string_view purpose) {
    // The purpose is hashed with the device id, so two services get different ids on one device.
    return Hex(Md5(std::string(purpose) + DeviceFacts::Get().id));
}

void DeviceServiceBase::AddLine(std::string line) {
    // With 200 lines held, the next one pushes out the oldest.
    if (journal.size() == journalLines) journal.pop_front();
    journal.push_back(std::move(line));
}

}
