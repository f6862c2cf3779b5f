#pragma once
#include <string>

#include "game/economy/ResData.h"
#include "game/rewards/CommonRewardManager.h"
#include "platform/time/Timers.h"
#include "ui/windows/Window.h"

namespace Game {

struct RewardTipArgs {
    Vec3 position;  // in the world
    ResList rewards;
    TipDirection direction = TipDirection::Top;
    std::string caption = {};  // one line below the rewards
    bool closesByItself = true;
};

// A bubble that lists what something holds. It points at that thing, stays on the screen, and closes after three
// seconds, unless a lesson speaks of it, or on a press beside it. CommonRewardManager opens it anywhere.
class RewardTipController : public Window<RewardTipArgs> {
public:
    static void ShowAbove(const Node& box, const ResList& rewards);
    // A press on a registered button does not close the tip. A destroyed button unregisters by itself.
    static void RegisterTips(Node& rect);
    static void UnRegisterTips(const Node& rect);

    void SetLocalScale(float localScale);
    void SetStaticScale(float staticScale);  // sets the bubble's scale on the screen, whatever its parents' scales

    void OnFrame() override;

private:
    void OnOpen() override;
    void ShowCaption();
    void FitIntoScreen();

    TimerHandle closing;
};

// The same tip for what a random box may hold.
class RandomRewardTipController : public RewardTipController {};

}
