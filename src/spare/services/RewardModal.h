#pragma once
#include <string_view>

#include "framework/Manager.h"
#include "game/economy/ResData.h"

namespace Game {

// Reads the rewards of chests.
class RewardModal : public Manager<RewardModal> {
public:
    // Reads "102,50#201,10". A malformed entry is logged and left out.
    static ResList ParseReward(std::string_view strReward) { return ResData::ParseList(strReward); }
    // No table lists such chests, so they hold nothing.
    static ResList GetLevelChestReward(int /*chestID*/) { return {}; }
    static ResList GetStageChestReward(int /*chestID*/) { return {}; }
};

}
