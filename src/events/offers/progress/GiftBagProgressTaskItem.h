#pragma once
// One task of the Growing Gift: a row of its window, or the notice that the task is finished.
#include <string_view>

#include "events/offers/progress/GiftBagProgressConfigManager.h"
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

class GiftBagProgressTaskItem : public Component {
public:
    void OnCreate() override;
    void Init(const Config::GiftBagProgressTaskConfig& config);
    const Config::GiftBagProgressTaskConfig& Task() const { return *task; }
    void RefreshView();
    void RefreshTimeGroupShow();  // also hides a row whose deadline has passed

    void PrepareUnlock() { PlayLocks("Normal"); }
    void PerformUnlock() { PlayLocks("Open"); }
    // Fills the bar, and sends the reward to the icon of the gift.
    Routine PerformCompletedTask(int oldValue, int newValue);

    Callback<> claimedLocked;  // runs at a tap on the claim button before the purchase

private:
    void ShowProgress(float count);
    void PlayLocks(std::string_view state);
    void Claim();
    static void FlyRewards(int rewardNum, const Node& star);

    const Config::GiftBagProgressTaskConfig* task = nullptr;
};

}
