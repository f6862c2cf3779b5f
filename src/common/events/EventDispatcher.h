#pragma once
// The event bus. A queued event waits for the bus's next frame step; an immediate one runs its listeners inside the
// call. An event without listeners costs one look-up. Listeners fall silent with their owner.
//
// New code uses the bus through the typed names of Event.h. The calls here that take a plain name, and the classes
// derived from BaseEvent, are not for new code.
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "platform/core/Value.h"

namespace Game {

class BaseEvent {
public:
    explicit BaseEvent(std::string_view type, Value::List datas = {}) : type(type), datas(std::move(datas)) {}
    virtual ~BaseEvent() = default;

    std::string type;
    Value::List datas;  // the event's name decides what these mean

    // Returns the type's default if the entry is missing or has another type.
    template <class T>
    T Data(size_t index) const {
        if (index >= datas.size()) return T{};
        if constexpr (std::is_pointer_v<T>)
            return datas[index].AsObject<std::remove_pointer_t<T>>();
        else if constexpr (std::is_same_v<T, Value::List>)
            return datas[index].AsList() ? *datas[index].AsList() : T{};
        else
            return datas[index].As<T>();
    }
    int Int(size_t index) const { return Data<int>(index); }
};

using EventListener = Callback<const BaseEvent&>;

class EventDispatcher : public Manager<EventDispatcher> {
public:
    void AddEventListener(std::string_view name, EventListener listener);
    void RemoveEventListener(std::string_view name, const EventListener& listener);  // removes the last equal one

    // Queues the event; any thread may call this. Returns false, and drops it, if nobody listens now.
    template <class... Data>
    bool DispatchEvent(std::string_view name, Data&&... data) {
        return HasListeners(name) &&
               Queue(std::make_shared<BaseEvent>(name, Value::List{Value(std::forward<Data>(data))...}));
    }
    template <class... Data>
    bool DispatchEventImmediately(std::string_view name, Data&&... data) {
        return HasListeners(name) && Deliver(BaseEvent(name, Value::List{Value(std::forward<Data>(data))...}));
    }

    // Events derived from BaseEvent. The listener gets null if the name was dispatched as a plain event.
    template <class T>
    void AddEvent(Callback<const T*> listener) {
        Add(T().type, std::make_shared<TypedListener<T>>(std::move(listener)));
    }
    template <class T>
    void RemoveEvent(const Callback<const T*>& listener) {
        Remove(T().type, TypedListener<T>(listener));
    }
    template <class T>
    bool SendEvent(T event) {
        return HasListeners(event.type) && Queue(std::make_shared<T>(std::move(event)));
    }
    template <class T>
    bool SendEventImmediately(const T& event) {
        return Deliver(event);
    }

    bool HasListeners(std::string_view name) const;
    void ClearEvent();  // removes all listeners

    void OnFrame() override;  // delivers the queue, including what the listeners add to it

private:
    template <class...>
    friend class Event;

    struct Listener {
        virtual ~Listener() = default;
        virtual void Hear(const BaseEvent& event) const = 0;
        virtual bool Equals(const Listener& other) const = 0;
        virtual bool IsAlive() const = 0;
    };
    template <class Call, class Self>
    struct ListenerOf : Listener {
        explicit ListenerOf(Call call) : call(std::move(call)) {}
        bool Equals(const Listener& other) const override {
            auto* same = dynamic_cast<const Self*>(&other);
            return same && same->call == call;
        }
        bool IsAlive() const override { return bool(call); }
        Call call;
    };
    struct PlainListener : ListenerOf<EventListener, PlainListener> {
        using ListenerOf<EventListener, PlainListener>::ListenerOf;
        void Hear(const BaseEvent& event) const override { this->call(event); }
    };
    template <class T>
    struct TypedListener : ListenerOf<Callback<const T*>, TypedListener<T>> {
        using ListenerOf<Callback<const T*>, TypedListener<T>>::ListenerOf;
        void Hear(const BaseEvent& event) const override { this->call(dynamic_cast<const T*>(&event)); }
    };
    // Unpacks an event's data into the arguments of the callback.
    template <class... Args>
    struct DataListener : ListenerOf<Callback<Args...>, DataListener<Args...>> {
        using ListenerOf<Callback<Args...>, DataListener>::ListenerOf;
        void Hear(const BaseEvent& event) const override { Unpack(event, std::index_sequence_for<Args...>()); }
        template <size_t... index>
        void Unpack([[maybe_unused]] const BaseEvent& event, std::index_sequence<index...>) const {
            this->call(event.Data<std::remove_cvref_t<Args>>(index)...);
        }
    };
    template <class... Args>
    void AddDataListener(std::string_view name, Callback<Args...> listener) {
        Add(name, std::make_shared<DataListener<Args...>>(std::move(listener)));
    }
    template <class... Args>
    void RemoveDataListener(std::string_view name, Callback<Args...> listener) {
        Remove(name, DataListener<Args...>(std::move(listener)));
    }
    using Listeners = std::shared_ptr<const std::vector<std::shared_ptr<const Listener>>>;  // copied on write
    struct Hash {
        using is_transparent = void;
        size_t operator()(std::string_view name) const { return std::hash<std::string_view>()(name); }
    };

    void Add(std::string_view name, std::shared_ptr<const Listener> listener);
    void Remove(std::string_view name, const Listener& listener);
    Listeners Find(std::string_view name) const;
    bool Queue(std::shared_ptr<const BaseEvent> event);
    bool Deliver(const BaseEvent& event);

    mutable std::mutex lock;  // never held while a listener runs
    std::unordered_map<std::string, Listeners, Hash, std::equal_to<>> listeners;
    std::deque<std::shared_ptr<const BaseEvent>> queue;
};

}

extern template class Framework::Manager<Game::EventDispatcher>;
