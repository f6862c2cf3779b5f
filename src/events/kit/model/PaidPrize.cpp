#include "events/kit/model/PaidPrize.h"

#include <utility>

#include "game/economy/UserData.h"
#include "game/orders/strip/OrderDelivery.h"
#include "game/rewards/CommonRewardManager.h"

namespace Game {

PaidPrize::PaidPrize(ResList won, const ItemChangeReasonArgs& reason, const Query<bool, const ResData&>& keep)
    : rewards(std::move(won)) {
    for (const ResData& reward : rewards) {
        if (keep && keep(reward)) continue;
        UserData::Instance().AddRes(reward, reason, {.isEvent = false});
        withheld->push_back(CurrencyGroupManager::Instance().Expect(reward));
    }
}

void PaidPrize::FlyFrom(Vec3 place) const {
    for (const ResData& reward : rewards) OrderDelivery::FlyRewardAnim(reward, place);
    withheld->clear();  // the flights hold the counters back from here on
}

void PaidPrize::Show(Callback<> landed, Callback<> collected, ShowRewardType box) const {
    auto release = [withheld = withheld, collected = std::move(collected)] {
        withheld->clear();
        collected();
    };
    CommonRewardManager::Instance().PopReward(rewards, Grant::AlreadyDone, box, {}, std::move(landed),
                                              {&CurrencyGroupManager::Instance(), release});
}

}
