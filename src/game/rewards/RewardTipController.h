#pragma once
#include "game/economy/ResData.h"
#include "game/rewards/CommonRewardManager.h"
#include "platform/time/Timers.h"
#include "ui/windows/UIWindow.h"

namespace Game {

// A bubble that lists what something holds. It points at that thing, stays on the screen, and goes after three seconds
// or with a tap beside it.
class RewardTipController : public UIWindowController {
public:
    void Show(Vec3 position, const ResList& rewards, TipDirection direction);

    void PrivateAwake() override {}
    void OnFrame() override;

private:
    TimerHandle closing;
};

}
