#pragma once
#include <map>
#include <memory>
#include <typeindex>

#include "platform/core/Callback.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"

namespace Sdk {

// A bus of typed events that belongs to one node. It follows the rules of the EventManager, but only those who
// subscribe here hear what is triggered here.
class ComponentSubject : public Platform::Component {
public:
    template <class Event>
    using Handler = Platform::Callback<const Event&>;

    ComponentSubject() = default;
    ComponentSubject(const ComponentSubject& other) : Component(other) {}  // a copy starts without handlers

    template <class Event>
    void Subscribe(const Handler<Event>& handler) {
        if (!Handlers<Event>().Has(handler)) Handlers<Event>().Add(handler);
    }
    template <class Event>
    void Unsubscribe(const Handler<Event>& handler) {
        Handlers<Event>().Remove(handler);
    }
    template <class Event>
    void Trigger(const Event& event) {
        Handlers<Event>().Raise(event);
    }

private:
    template <class Event>
    Platform::CallbackList<const Event&>& Handlers() {
        using List = Platform::CallbackList<const Event&>;
        std::shared_ptr<void>& list = container[typeid(Event)];
        if (!list) list = std::make_shared<List>();
        return *static_cast<List*>(list.get());
    }

    std::map<std::type_index, std::shared_ptr<void>> container;
};

// The same calls on a node. They log a warning and return false if the node is null or has no bus.
namespace SceneObjectSubject {
inline ComponentSubject* Of(const Platform::Node* node) {
    auto* subject = node ? node->Get<ComponentSubject>() : nullptr;
    if (!subject) Platform::Log::Warning("{0} has no ComponentSubject", node ? node->Name() : "A null node");
    return subject;
}
template <class Event>
bool Subscribe(const Platform::Node* node, const ComponentSubject::Handler<Event>& handler) {
    ComponentSubject* subject = Of(node);
    if (subject) subject->Subscribe<Event>(handler);
    return subject != nullptr;
}
template <class Event>
bool Unsubscribe(const Platform::Node* node, const ComponentSubject::Handler<Event>& handler) {
    ComponentSubject* subject = Of(node);
    if (subject) subject->Unsubscribe<Event>(handler);
    return subject != nullptr;
}
template <class Event>
bool Trigger(const Platform::Node* node, const Event& event) {
    ComponentSubject* subject = Of(node);
    if (subject) subject->Trigger(event);
    return subject != nullptr;
}
}

}
