#pragma once
// The typed events by which the lower parts of the program tell the higher ones what happened: any struct can be one.
//
//   EventManager::Subscribe<LoginEvent>({this, &Greeter::OnLogin});        void Greeter::OnLogin(const LoginEvent&)
//   EventManager::Trigger(ProfileReplacedEvent{.clear = true});
//
// Every handler has run when Trigger returns. They run in the order of subscribing, each once however often it
// subscribed, and fall silent with their owner. Those who subscribe meanwhile hear the next event first.
//
// Only the SDK declares such events. Features use a hook or the event bus instead.
#include "framework/Singleton.h"
#include "platform/core/Callback.h"
#include "platform/core/Threads.h"

namespace Sdk {

class EventManager {
public:
    template <class Event>
    static void Subscribe(const Platform::Callback<const Event&>& handler) {
        if (!Handlers<Event>().Has(handler)) Handlers<Event>().Add(handler);
    }
    template <class Event>
    static void Unsubscribe(const Platform::Callback<const Event&>& handler) {
        Handlers<Event>().Remove(handler);
    }
    template <class Event>
    static void Trigger(const Event& event) {
        Handlers<Event>().Raise(event);
    }
    // From any thread: the handlers run at the start of the next frame.
    template <class Event>
    static void TriggerInMainThread(Event event) {
        Platform::RunOnMain([event = std::move(event)] { Trigger(event); });
    }

private:
    template <class Event>
    static Platform::CallbackList<const Event&>& Handlers() {
        struct Holder : Framework::Singleton<Holder> {
            Platform::CallbackList<const Event&> handlers;
        };
        return Holder::Instance().handlers;
    }
};

}
