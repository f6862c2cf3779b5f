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

#include "platform/core/Callback.h"

namespace Framework {

template <class Order, class... Args>
class OrderedCallbacks {
    static_assert(std::is_enum_v<Order>, "the first argument is the enum that gives the order");

public:
    void Add(Order order, Platform::Callback<Args...> callback) { listeners[order].Add(std::move(callback)); }

    void Raise(Args... args) const {
        for (const auto& [order, callbacks] : listeners) callbacks.Raise(args...);
    }
    // Calls only the listeners from `first` to `last`, both included.
    void RaiseRange(Order first, Order last, Args... args) const {
        for (const auto& [order, callbacks] : listeners)
            if (order >= first && order <= last) callbacks.Raise(args...);
    }

private:
    std::map<Order, Platform::CallbackList<Args...>> listeners;
};

}
