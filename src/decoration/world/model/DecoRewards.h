#pragma once
#include "game/economy/ResData.h"
#include "services/analytics/ItemChangeReasonArgs.h"

namespace Game {

// Grants a reward of the world. Analytics hears of each merge item in it, with `note` as its first datum.
void GrantDecoRewards(const ResList& rewards, const ItemChangeReasonArgs& reason, const std::string& note = "");

}
