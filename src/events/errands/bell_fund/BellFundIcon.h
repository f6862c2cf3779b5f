#pragma once
#include "events/errands/bell_fund/CoinCompetitionModel.h"
#include "events/kit/views/ClaimIcon.h"

namespace Game {

// The fund's icon on the board. A claimed prize leads on to the tower.
class BellFundIcon : public ClaimIcon {
    bool CanClaim() const override { return CoinCompetitionModel::Instance().IsCanClaim(); }
    void Claim() override {
        CoinCompetitionModel::Instance().Claim({&CoinCompetitionModel::Instance(), &CoinCompetitionModel::Open});
    }
};

}
