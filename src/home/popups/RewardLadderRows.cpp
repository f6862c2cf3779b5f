#include "home/popups/RewardLadderRows.h"

#include <cstdlib>

#include "platform/scene/Node.h"

namespace Game {

void RewardLadderRow::OnCreate() {
    const std::string& name = GetNode().Name();
    size_t digit = name.find_first_of("0123456789");
    if (digit != name.npos) getIndex = std::atoi(name.c_str() + digit);
}

void RewardLadderRow::UpdateProgress(int progress) {
    UpdateRewardType(progress);
    UpdateUI();
}

void RewardLadderRow::UpdateUI() {
    bool isReached = rewardType == RewardType::Normal || rewardType == RewardType::Finish;
    Child("UIBgNormal").SetActive(isReached);
    Child(normalNumber).SetActive(isReached);
    Child("UIBgFinish").SetActive(rewardType == RewardType::Finish);
    Child("UIBgLock").SetActive(rewardType == RewardType::Lock);
    Child(lockNumber).SetActive(rewardType == RewardType::Lock);
}

void UIPopupRVRewardItem::UpdateRewardType(int progress) {
    rewardType = progress == getIndex  ? RewardType::Normal
                 : progress < getIndex ? RewardType::Lock
                                       : RewardType::Finish;
}

void UIPopupRVRewardItem::ShowUIBoubble() {
    if (hideTip.IsRunning()) return;
    Child("Bubble").SetActive(true);
    hideTip = After(this, 2, [this] { RestUI(); });
}

void UIPopupRVRewardItem::RestUI() {
    hideTip.Cancel();
    Child("Bubble").SetActive(false);
}

}
