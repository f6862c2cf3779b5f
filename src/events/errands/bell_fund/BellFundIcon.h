#pragma once
#include "events/errands/bell_fund/CoinCompetitionModel.h"
#include "events/kit/views/ClaimIcon.h"

namespace Game {

// The fund's icon on the board. A claimed prize leads on to the tower. When the run is over, the tower opens once more
// to say goodbye.
class BellFundIcon : public ClaimIcon {
    bool CanClaim() const override { return CoinCompetitionModel::Instance().IsCanClaim(); }
    void Claim() override {
        CoinCompetitionModel::Instance().Claim({&CoinCompetitionModel::Instance(), &CoinCompetitionModel::Open});
    }
    void OnTick() override { CoinCompetitionModel::Instance().SayGoodbye(); }
};

}
