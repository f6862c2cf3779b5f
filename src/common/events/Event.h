#pragma once
// A name on the event bus together with the types of its data. Use the bus to make views refresh; rules that react to
// play use an OrderedCallbacks hook instead.
//
//   inline constexpr Event<int /*resId*/, int /*count*/> AddRes{"AddRes"};
//   EventEnum::AddRes.Listen({this, &CoinBar::OnAddRes});   // void OnAddRes(int resId, int count), or void OnAddRes()
//   EventEnum::AddRes.Post(UserData::Coin, 5);
//
// Listeners fall silent with their owner. Data is copied; a pointer to an Object arrives as null if it died meanwhile.
#include <utility>

#include "common/events/EventDispatcher.h"

namespace Game {

template <class... Args>
class Event {
public:
    constexpr explicit Event(std::string_view name) : name(name) {}
    constexpr operator std::string_view() const { return name; }

    void Listen(Callback<Args...> listener) const {
        EventDispatcher::Instance().AddDataListener(name, std::move(listener));
    }
    // For listeners that need none of the data.
    void Listen(Callback<> listener) const requires(sizeof...(Args) > 0) {
        EventDispatcher::Instance().AddDataListener(name, std::move(listener));
    }
    // Removes a listener that was added as {owner, &Class::Method}. It is not needed when the owner dies.
    void StopListening(Callback<Args...> listener) const {
        EventDispatcher::Instance().RemoveDataListener(name, std::move(listener));
    }

    // Queues the event for the bus's next frame step. Any thread may call this.
    void Post(Args... args) const { EventDispatcher::Instance().DispatchEvent(name, args...); }
    // Runs the listeners inside this call.
    void Raise(Args... args) const { EventDispatcher::Instance().DispatchEventImmediately(name, args...); }

private:
    std::string_view name;
};

}
