#pragma once
// The one bus on which subsystems announce things to each other by name. A queued event waits for the bus's next frame
// step; an immediate one runs its listeners inside the call. An event that nobody listens to costs a look-up.
//
//   auto& bus = EventDispatcher::Instance();
//   bus.AddEventListener(EventEnum::AddCoin, {this, &CoinBar::OnAddCoin});   // void OnAddCoin(const BaseEvent& e)
//   bus.DispatchEvent(EventEnum::AddCoin, 5);                                // e.Int(0) == 5
//
// Events of a class of their own carry fields: they derive from BaseEvent, name themselves in their constructor, and
// are sent with SendEvent and heard with AddEvent. Listeners fall silent with the object they are bound to.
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
    Value::List datas;  // their meaning belongs to the name; listeners look at the length first

    // The default of the type when there is no such entry or it is something else.
    template <class T>
    T Data(size_t index) const {
        return index < datas.size() ? datas[index].As<T>() : T{};
    }
    int Int(size_t index) const { return Data<int>(index); }
};

using EventListener = Callback<const BaseEvent&>;

class EventDispatcher : public Manager<EventDispatcher> {
public:
    void AddEventListener(std::string_view name, EventListener listener);
    void RemoveEventListener(std::string_view name, const EventListener& listener);  // the last equal one

    // Queued; any thread may. False when nobody listens at this moment.
    template <class... Data>
    bool DispatchEvent(std::string_view name, Data&&... data) {
        return HasListeners(name) &&
               Queue(std::make_shared<BaseEvent>(name, Value::List{Value(std::forward<Data>(data))...}));
    }
    template <class... Data>
    bool DispatchEventImmediately(std::string_view name, Data&&... data) {
        return HasListeners(name) && Deliver(BaseEvent(name, Value::List{Value(std::forward<Data>(data))...}));
    }

    // Events with fields of their own. A listener hears none when somebody raised the same name without them.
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
    void ClearEvent();  // forgets all listeners

    void OnFrame() override;  // delivers what waits, and what the listeners add to it

private:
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
    using Listeners =
        std::shared_ptr<const std::vector<std::shared_ptr<const Listener>>>;  // a raise walks the list as it was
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
