#pragma once
// A hook whose listeners come from many features and must run in a fixed order, whichever registers first. The owner
// of the hook lists that order in an enum; listeners with the same value run in the order they were added.
//
//   enum class MergedOrder { BalloonRace, Combo, DailyLoop };
//   OrderedCallbacks<MergedOrder, int /*cell*/> merged;
//   merged.Add(MergedOrder::Combo, {this, &ComboModel::OnMerged});
//
// Keep a hook in a Singleton or Manager, never in a static variable, so that its listeners end with the run.
#include <map>
#include <type_traits>
#include <utility>

#include "platform/core/Callback.h"

namespace Framework {

namespace Detail {

// The lists of a hook by their order. All hooks share this class, so that its map is compiled only once.
class OrderedLists {
public:
    OrderedLists();
    OrderedLists(const OrderedLists&);
    OrderedLists& operator=(const OrderedLists&);
    ~OrderedLists();

    Platform::Detail::AnyCallbackList& operator[](int order);
    auto begin() const { return lists.begin(); }
    auto end() const { return lists.end(); }

private:
    std::map<int, Platform::Detail::AnyCallbackList> lists;
};

}

template <class Order, class... Args>
class OrderedCallbacks {
    static_assert(std::is_enum_v<Order>, "the first argument is the enum that gives the order");
    using List = Platform::CallbackList<Args...>;

public:
    void Add(Order order, Platform::Callback<Args...> callback) {
        List::AddTo(listeners[static_cast<int>(order)], std::move(callback));
    }

    void Raise(Args... args) const {
        for (const auto& [order, callbacks] : listeners) List::RaiseIn(callbacks, args...);
    }
    // Calls only the listeners from `first` to `last`, both included.
    void RaiseRange(Order first, Order last, Args... args) const {
        for (const auto& [order, callbacks] : listeners)
            if (order >= static_cast<int>(first) && order <= static_cast<int>(last)) List::RaiseIn(callbacks, args...);
    }

private:
    Detail::OrderedLists listeners;
};

}
