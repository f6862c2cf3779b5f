#include "events/kit/model/PaidPrize.h"

#include <utility>

#include "game/economy/UserData.h"
#include "game/orders/strip/OrderDelivery.h"
#include "game/rewards/CommonRewardManager.h"

namespace Game {

PaidPrize::PaidPrize(ResList won, const ItemChangeReasonArgs& reason) : rewards(std::move(won)) {
    UserData::Instance().AddRes(rewards, reason, {.isEvent = false});
    for (const ResData& reward : rewards) withheld->push_back(CurrencyGroupManager::Instance().Expect(reward));
}

void PaidPrize::FlyFrom(Vec3 place) const {
    for (const ResData& reward : rewards) OrderDelivery::FlyRewardAnim(reward, place);
    withheld->clear();  // the flights hold the counters back from here on
}

void PaidPrize::Show(Callback<> landed, Callback<> collected) const {
    auto release = [withheld = withheld, collected = std::move(collected)] {
        withheld->clear();
        collected();
    };
    CommonRewardManager::Instance().PopCommonReward(rewards, Grant::AlreadyDone, {}, std::move(landed),
                                                    {&CurrencyGroupManager::Instance(), release});
}

}
