#pragma once
#include "game/economy/ResData.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Game {

enum class PrizeState { Locked, Due, Taken };

// A prize on a track. Its view is a <PrizeRow/>, or any node with that class and these children, of which it may lack
// any: "Rewards" is a RewardRow, and "Locked", "Due" and "Taken" show in their state. "Due" may be a button.
class PrizeRow : public Component {
public:
    // `collect` runs when the player taps the prize while it is due.
    void Show(const ResList& rewards, PrizeState state, Callback<> collect = {});
};

}
