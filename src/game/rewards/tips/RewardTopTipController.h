#pragma once
#include <vector>

#include "framework/Replaceable.h"
#include "game/economy/ResData.h"
#include "platform/time/Timers.h"
#include "ui/windows/Window.h"

namespace Game {

class RewardTopItem;

// What a surprise box may give. The surprise box event answers instead of the box table while it exists.
class SurpriseBoxContents : public Replaceable<SurpriseBoxContents> {
public:
    virtual ResList GetShowSurpriseBoxReward(int boxId) const;
};

struct RewardTopTipArgs {
    Vec3 position;  // in the world
    int itemBoxId = 0;
};

// A bubble above an order's surprise box that lists what it may give. It closes after three seconds, on a press beside
// it, or when the orders scroll.
class RewardTopTipController : public Window<RewardTopTipArgs> {
public:
    // A press on a registered button does not close the tip. A destroyed button unregisters by itself.
    static void RegisterTips(Node& rect);
    static void UnRegisterTips(const Node& rect);

    void CloseTipWindows() { AnimCloseWindow(); }

    void OnFrame() override;

private:
    void OnOpen() override;
    void ShowRewards(const ResList& rewards);

    std::vector<Ref<RewardTopItem>> cells;
    TimerHandle closing;
};

class UISurpriseBoxRewardTipController : public RewardTopTipController {};

}
