#pragma once
#include <map>

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Game {

// Listeners from many features that must be heard in one order, whoever joins first: each names its place, and the
// lowest comes first.
template <class... Args>
class PlacedCallbacks {
public:
    void Add(int place, Callback<Args...> callback) { places[place].Add(std::move(callback)); }
    void Raise(Args... args) const {
        for (const auto& [place, callbacks] : places) callbacks.Raise(args...);
    }

private:
    std::map<int, CallbackList<Args...>> places;
};

}
