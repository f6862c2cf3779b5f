#pragma once
#include "events/kit/views/EventIcon.h"
#include "events/score/bell_fund/CoinCompetitionModel.h"

namespace Game {

// The fund's icon on the board. A prize that is due can be claimed right there, and the strip scrolls to it. When the
// run is over, the tower opens once more to say goodbye.
class BellFundIcon : public EventIcon {
    void OnBound() override;
    void OnRefresh() override;
    void OnTick() override { CoinCompetitionModel::Instance().SayGoodbye(); }

    bool couldClaim = false;
};

}
