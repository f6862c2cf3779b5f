#pragma once
#include "events/errands/harvest_list/CoinCollectModel.h"
#include "events/kit/views/ClaimIcon.h"

namespace Game {

// The basket on the order strip, on which the last prize is collected.
class Game_CoinCollect : public ClaimIcon {
    bool CanClaim() const override { return CoinCollectModel::Instance().CanCollect(); }
    void Claim() override { CoinCollectModel::Instance().CollectFinalReward(); }
};

}
