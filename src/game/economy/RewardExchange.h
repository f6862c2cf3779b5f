#pragma once
// Some rewards turn into others when they arrive: packs of cards do while there is no album for them.
#include "game/economy/ResData.h"
#include "platform/core/Callback.h"

namespace Game {

// A registry row for the feature that does this. Returns nothing for what stays as it is.
struct RewardExchange {
    Query<ResList, const ResData&> exchange;
};

// Returns what the player will own if these are granted now. Whatever shows a reward that is being paid shows this.
ResList WhatArrives(const ResList& rewards);

}
