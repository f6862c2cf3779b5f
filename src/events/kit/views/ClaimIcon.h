#pragma once
#include "events/kit/views/EventIcon.h"

namespace Game {

// An icon on the board with a "Root/Button" on which the player claims a prize right there. The button shows while a
// prize is due, and the strip scrolls to it when it comes. A picture with an animation plays its state "due" meanwhile.
class ClaimIcon : public EventIcon {
protected:
    virtual bool CanClaim() const = 0;
    virtual void Claim() = 0;

    void OnBound() override;
    void OnRefresh() override;

private:
    bool couldClaim = false;
};

}
