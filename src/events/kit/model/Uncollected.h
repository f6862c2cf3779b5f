#pragma once
// The sum of what a player has earned in a run but not collected yet, as its record keeps it: counts by id. It can thus
// be paid when the sheets of the run are gone.
#include <map>
#include <vector>

#include "game/economy/ResData.h"
#include "sdk/storage/Record.h"

namespace Game::Uncollected {

using Rewards = StorageDictionary<int, int>;

void Add(Rewards& waiting, const ResList& earned);
void Remove(Rewards& waiting, const ResList& collected);
ResList TakeAll(Rewards& waiting);  // for Settle
// For FollowSheets: the prizes with those ids wait, and bring what `prizes` says now. If one has gone from there, the
// player keeps what it had brought.
void Follow(Rewards& waiting, const std::vector<int>& ids, const std::map<int, ResList>& prizes);

}
