#pragma once
// A prize that is granted now and shown after an animation. The currency bar leaves it out until the player collects it
// in the reward window, or until the last copy of this object is gone.
//
//   Storage().isAward = true;
//   PaidPrize prize(rewards, {Protocol::ITEM_CHANGE_REASON_SOLO_RACE_GET});
//   co_await Seconds(4);
//   prize.Show();
#include <string>

#include "game/economy/ResData.h"
#include "game/rewards/CommonRewardManager.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "services/analytics/ItemChangeReasonArgs.h"

namespace Game {

class PaidPrize {
public:
    // `keep` puts a reward where the event keeps its own items and returns true; the player gets all others. The reward
    // window takes its title from the reason, unless that stands for several events.
    PaidPrize(ResList rewards, const ItemChangeReasonArgs& reason, const Query<bool, const ResData&>& keep = {},
              std::string title = {});

    void Add(const PaidPrize& other);  // shows both together

    // Opens the reward window, with the callbacks of CommonRewardManager::PopCommonReward.
    void Show(Callback<> closed = {}, Callback<> collected = {}, ShowRewardType box = ShowRewardType::Common) const;
    // The same as soon as the screen is free. It is for what comes without a tap, such as what new sheets complete.
    void ShowLater() const;
    // Lets it fly to the bar and to the reward queue from a place in the world, without a window.
    void FlyFrom(Vec3 place) const;

private:
    ResList rewards;
    Protocol::ItemChangeReason why;
    std::string title;
    CurrencyGroupManager::Expected expected;
};

}
