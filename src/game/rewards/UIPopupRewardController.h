#pragma once
#include <memory>
#include <vector>

#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/RewardData.h"
#include "platform/animation/Animator.h"
#include "ui/windows/Window.h"

namespace Game {

// A box opens, up to eight rewards pop out of it, and the button sends them on their way. CommonRewardManager opens
// it. However the window is closed, its callbacks run and the next rewards follow.
class UIPopupRewardController : public Window<CommonRewardManager::Page>, public AnimationCallReceiver {
public:
    static constexpr size_t mostRewards = 8;

    // A small gift does not even get a box: it shows for a moment and collects itself.
    void ShowInPassing();

    void OnAnimationFinished();  // the opening animation calls it when the box is open

    void PrivateAwake() override;
    void OnAnimationCall(const std::string& name) override;
    void ClickUIMask() override {}
    bool OnBack() override;
    void OnCloseWindow(bool destroy) override;

private:
    void OnOpen() override;
    void ShowBox();
    void ArrangeSlots();
    Routine Reveal();
    void Collect();

    std::vector<RewardData> rewardDatas, showRewardDatas;
    bool animFinished = false;  // the button is accepted
    bool collectsItself = false;
    Ref<UICurrencyGroupController> resController;
    std::shared_ptr<const void> barLift;
};

}
