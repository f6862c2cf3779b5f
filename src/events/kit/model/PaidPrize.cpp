#include "events/kit/model/PaidPrize.h"

#include <utility>

#include "events/kit/model/EventPopUps.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/orders/strip/OrderDelivery.h"
#include "game/rewards/CommonRewardManager.h"

namespace Game {

PaidPrize::PaidPrize(ResList won, const ItemChangeReasonArgs& reason, const Query<bool, const ResData&>& keep,
                     std::string title)
    : why(reason.reason), title(std::move(title)) {
    ResList granted;
    for (const ResData& reward : won) {
        const bool isKept = keep && keep(reward);
        if (!isKept) granted.push_back(reward);
        for (const ResData& arriving : isKept ? ResList{reward} : WhatArrives({reward})) rewards.push_back(arriving);
    }
    if (WhatArrives(granted) != granted) rewards = AddUp(rewards);
    expected = CurrencyGroupManager::Instance().Expect(granted);
    UserData::Instance().AddRes(granted, reason);
}

void PaidPrize::Add(const PaidPrize& other) {
    rewards.insert(rewards.end(), other.rewards.begin(), other.rewards.end());
    rewards = AddUp(rewards);
    expected.Add(other.expected);
}

void PaidPrize::ShowLater() const {
    WhenScreenIsFree(Unowned([prize = *this] { prize.Show(); }));
}

void PaidPrize::FlyFrom(Vec3 place) const {
    for (const ResData& reward : rewards) OrderDelivery::FlyRewardAnim(reward, place);
    expected.Release();  // the flights hold the counters back from here on
}

void PaidPrize::Show(Callback<> closed, Callback<> collected, ShowRewardType box) const {
    auto release = [expected = expected, collected = std::move(collected)] {
        expected.Release();
        collected();
    };
    if (rewards.empty()) {  // nothing to look at
        release();
        return closed();
    }
    CommonRewardManager::Instance().PopReward(rewards, Grant::Arrived, box, why, std::move(closed),
                                              {&CurrencyGroupManager::Instance(), release}, title);
}

}
