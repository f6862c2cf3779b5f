#include "game/rewards/chest/UIGameGetRewardController.h"

#include <algorithm>
#include <utility>

#include "game/economy/UserData.h"
#include "game/rewards/chest/RewardCells.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "services/audio/AudioManager.h"

namespace Game {

UIGameGetRewardController* UIGameGetRewardController::Show(const ResList& rewards, ChestType type,
                                                           Callback<> callback) {
    return UIManager::Open<UIGameGetRewardController>({rewards, type, std::move(callback)});
}

UIGameGetRewardController* UIGameGetRewardController::ShowAndUpdateUserData(const ResList& rewards, ChestType type,
                                                                            const ItemChangeReasonArgs& bi,
                                                                            Callback<> callback) {
    UserData::Instance().AddRes(rewards, bi);
    return Show(rewards, type, std::move(callback));
}

void UIGameGetRewardController::PrivateAwake() {
    BindGoOn("Root/ButtonGroup/GetButton", [this] { Claim(); });
}

void UIGameGetRewardController::OnOpen() {
    // The view has one group for each number of rewards.
    const Node& groups = Child("Root/RewardGroup");
    size_t count = std::min(args.rewards.size(), groups.Children().size());
    for (Node* group : groups.Children()) group->SetActive(false);
    for (size_t i = 0; i < count; ++i)
        groups.Child(Format("Reward{0}/RewardItem{1}", count, i)).Require<UIBoxRewardItem>()->SetData(args.rewards[i]);
    Child("Root/Box/UIGameGetRewardBox1").SetActive(args.type == ChestType::Level);
    Child("Root/Box/UIGameGetRewardBox2").SetActive(args.type == ChestType::Stage);
    canGoOn = false;
    opening.Stop();
    opening = Start(this, OpenChest(count));
}

Routine UIGameGetRewardController::OpenChest(size_t count) {
    Animator* animator = &Child<Animator>("");
    animator->Play(args.type == ChestType::Level ? "UIGameGetReward_OpenBox1" : "UIGameGetReward_OpenBox2");
    co_await Seconds(animator->CurrentLength());
    AudioManager::PlaySound(SoundId::RewardsReveal);
    if (count > 0) {
        Child(Format("Root/RewardGroup/Reward{0}", count)).SetActive(true);
        animator->Play(Format("UIGameGetReward_{0}", count));
        co_await Seconds(animator->CurrentLength());
    }
    canGoOn = true;
}

void UIGameGetRewardController::Claim() {
    Callback<> claimed = std::exchange(args.claimed, {});
    CloseNow();
    claimed();
}

}
