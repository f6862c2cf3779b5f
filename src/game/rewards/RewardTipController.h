#pragma once
#include "game/economy/ResData.h"
#include "game/rewards/CommonRewardManager.h"
#include "platform/time/Timers.h"
#include "ui/windows/Window.h"

namespace Game {

struct RewardTipArgs {
    Vec3 position;  // in the world
    ResList rewards;
    TipDirection direction = TipDirection::Top;
};

// A bubble that lists what something holds. It points at that thing, stays on the screen, and goes after three seconds
// or with a tap beside it.
class RewardTipController : public Window<RewardTipArgs> {
public:
    void OnFrame() override;

private:
    void OnOpen() override;

    TimerHandle closing;
};

}
