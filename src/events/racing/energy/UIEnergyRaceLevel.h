#pragma once
#include "game/economy/ResData.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Game {

// One bale of the heap: its seats, the prize for whoever gets here, and how many places are left.
class UIEnergyRaceLevel : public Component {
public:
    Node& GetSeatsTrans(int seat) const;

    void SetReward(const ResData& reward);
    void SetRewardState(bool isShow);
    Vec3 RewardPosition() const;

    void SetRemainingNumTxt(int num);
    void HideRemainingNum();

    void ResetAnimator();      // a level that is under way or still ahead
    void HideAnimatorState();  // one that lies behind the player
    void HideAnimator();       // one that the player leaves now

private:
    int shownPlaces = 0;  // the free places that the bubble shows
};

}
