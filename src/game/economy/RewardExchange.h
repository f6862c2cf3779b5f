#pragma once
// Some rewards turn into others when they arrive: packs of cards do while there is no album for them.
#include "game/economy/ResData.h"
#include "platform/core/Callback.h"

namespace Game {

// A registry row for the feature that does this. Returns nothing for what stays as it is.
struct RewardExchange {
    Query<ResList, const ResData&> exchange;
    bool sparesPaid = false;  // What was paid for waits instead, and the feature takes it out of the bag.
};

// Returns what the player will own if these are granted now. Whatever shows a reward that is being paid shows this.
ResList WhatArrives(const ResList& rewards);
// Lists each kind once.
ResList AddUp(const ResList& rewards);

// While nobody can use what was paid for, it lies in the bag, and the event that can takes it out.
namespace LaterUse {
void Put(const ResData& thing);
int TakeOut(int id);                        // returns how many there were
bool IsRefused(const ResData& thing);       // it would turn into something else, but waits if it was paid for
bool PutIfRefused(const ResData& paidFor);  // returns IsRefused
}

}
