#pragma once
#include <vector>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "services/analytics/ItemChangeReasonArgs.h"

namespace Game {

// A registry row for a feature that keeps the amount of a resource itself. Without one the amount lies in the bag.
//
//   feature.Add(ResourceOwner{.ids = {UserData::Hammer}, .get = Hammers, .add = AddHammers});
struct ResourceOwner {
    std::vector<int> ids;
    Query<int> get;  // without it the resource only passes through, and cannot be spent
    Callback<int /*id*/, int /*count*/, const ItemChangeReasonArgs&> add;  // a negative count is a spend
    enum class Grants { TellsItself, HubTellsBefore, HubTellsAfter } grants = Grants::TellsItself;  // analytics
};

}
