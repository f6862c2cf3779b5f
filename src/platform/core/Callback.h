#pragma once
// A call that knows what it belongs to. Two callbacks are equal when object and operation are equal, so a list can
// take one out again; a callback whose object died does nothing.
//   Callback<int> c(this, &Board::OnCell);        equal to any other Callback(this, &Board::OnCell)
//   Callback<> c(this, [this] { Refresh(); });     lives as long as `this`, equal only to its own copies
//   Callback<> c([] { ... });                      lives for ever, equal only to its own copies
#include <algorithm>
#include <cstdint>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "platform/core/Guard.h"
#include "platform/core/Object.h"

namespace Platform {

namespace Detail {
uint64_t NewCallbackToken();
}

template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class Owner, class Class, class Result>
    requires std::is_base_of_v<Class, Owner> Callback(Owner* owner, Result (Class::*method)(Args...)) : object(owner) {
        Own(owner);
        static_assert(sizeof(method) <= sizeof(operation));
        std::memcpy(operation, &method, sizeof(method));
        call =
            std::make_shared<std::function<void(Args...)>>([target = static_cast<Class*>(owner), method](Args... args) {
                (target->*method)(std::forward<Args>(args)...);
            });
    }
    template <class Owner, class Function>
    requires std::is_invocable_v<Function&, Args...> &&
        (!std::is_member_function_pointer_v<Function>)Callback(Owner* owner, Function function)
        : object(owner) {
        Own(owner);
        operation[0] = Detail::NewCallbackToken();
        call = std::make_shared<std::function<void(Args...)>>(std::move(function));
    }
    template <class Function>
    requires std::is_invocable_v<Function&, Args...> &&
        (!std::is_same_v<std::remove_cvref_t<Function>, Callback>)Callback(Function function) {
        operation[0] = Detail::NewCallbackToken();
        call = std::make_shared<std::function<void(Args...)>>(std::move(function));
    }

    explicit operator bool() const { return call && (!life.WasSet() || life.IsAlive()); }
    void operator()(Args... args) const {
        if (!*this) return;
        auto keep = call;  // the call may drop the last copy of this callback
        (*keep)(std::forward<Args>(args)...);
    }
    const void* Owner() const { return object; }

    bool operator==(const Callback& other) const {
        // Addresses return: what belonged to a dead object is not equal to anything of the living one in its place.
        return object == other.object && life == other.life && operation[0] == other.operation[0] &&
               operation[1] == other.operation[1];
    }
    size_t Hash() const {
        return std::hash<const void*>()(object) ^ (operation[0] * 0x9E3779B97F4A7C15ull) ^ operation[1];
    }

private:
    template <class Owner>
    void Own(Owner* owner) {
        if constexpr (std::is_base_of_v<Object, Owner>) life = LifeRef(owner);
    }
    LifeRef life;
    const void* object = nullptr;
    uint64_t operation[2] = {0, 0};
    std::shared_ptr<std::function<void(Args...)>> call;
};

// Listeners in the order of adding; doubles are allowed and called twice. A raise walks the list as it was when it
// began, so listeners may add, remove, raise again or destroy the list's owner. One that throws is logged, the
// others still hear. A copy of a list is empty: copied views bind their own listeners.
template <class... Args>
class CallbackList {
public:
    CallbackList() = default;
    CallbackList(const CallbackList&) {}
    CallbackList& operator=(const CallbackList&) { return *this; }

    void Add(Callback<Args...> callback) {
        List& list = OwnList();
        // Before the list needs more memory, callbacks whose owners died make room.
        if (list.size() == list.capacity()) std::erase_if(list, [](const auto& known) { return !known; });
        list.push_back(std::move(callback));
    }
    bool Remove(const Callback<Args...>& callback) { return Take(callback, true); }        // the last equal entry
    bool RemoveFirst(const Callback<Args...>& callback) { return Take(callback, false); }  // the first equal entry
    void RemoveAll() { calls.reset(); }
    bool Has(const Callback<Args...>& callback) const {
        return calls && std::ranges::find(*calls, callback) != calls->end();
    }
    bool IsEmpty() const { return !calls || calls->empty(); }
    size_t Count() const { return calls ? calls->size() : 0; }

    void Raise(Args... args) const {
        auto walk = calls;
        if (!walk) return;
        for (const auto& callback : *walk) Guarded("a listener", [&] { callback(args...); });
    }

private:
    using List = std::vector<Callback<Args...>>;
    // The list to change: a copy while a raise walks the present one.
    List& OwnList() {
        if (!calls) calls = std::make_shared<List>();
        if (calls.use_count() > 1) calls = std::make_shared<List>(*calls);
        return *calls;
    }
    bool Take(const Callback<Args...>& callback, bool last) {
        if (!calls) return false;
        size_t found = calls->size();
        for (size_t i = 0; i < calls->size(); ++i)
            if ((*calls)[i] == callback) {
                found = i;
                if (!last) break;
            }
        if (found == calls->size()) return false;
        List& list = OwnList();
        list.erase(list.begin() + static_cast<std::ptrdiff_t>(found));
        return true;
    }
    std::shared_ptr<List> calls;
};

}
