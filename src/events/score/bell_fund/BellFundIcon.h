#pragma once
#include "events/kit/views/EventIcon.h"

namespace Game {

// The fund's icon on the board. A prize that is due can be claimed right there, and the strip scrolls to it.
class BellFundIcon : public EventIcon {
    void OnBound() override;
    void OnRefresh() override;

    bool couldClaim = false;
};

}
