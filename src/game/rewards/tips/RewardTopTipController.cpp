#include "game/rewards/tips/RewardTopTipController.h"

#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "game/economy/RewardBoxes.h"
#include "game/rewards/tips/RewardTopItem.h"
#include "game/rewards/tips/TipAnchors.h"
#include "game/rewards/tips/TipPlace.h"

namespace Game {

ResList SurpriseBoxContents::GetShowSurpriseBoxReward(int boxId) const {
    return CommonUtils::FormatRandomBoxShowReward(Config::GlobalConfigManager::GetTableItemBox(boxId));
}

void RewardTopTipController::RegisterTips(Node& rect) {
    AllTipAnchors::Instance().topTips.Add(rect);
}

void RewardTopTipController::UnRegisterTips(const Node& rect) {
    AllTipAnchors::Instance().topTips.Remove(rect);
}

void RewardTopTipController::OnOpen() {
    ShowRewards(SurpriseBoxContents::Get().GetShowSurpriseBoxReward(args.itemBoxId));
    Child("Root").SetLocalScale(1);
    PlaceTip(Child("Root"), Child("Root/BG/Arrow"), args.position, TipDirection::Top);
    closing.Cancel();
    closing = After(this, tipShowTime, [this] { CloseTipWindows(); });
    EventEnum::REWARD_POPUP.Raise();
}

void RewardTopTipController::ShowRewards(const ResList& rewards) {
    Node& pattern = Child("Root/RewardGroup/Item");
    while (cells.size() < rewards.size())
        cells.emplace_back(Node::Copy(pattern, pattern.Parent())->Attach<RewardTopItem>());
    for (size_t i = 0; i < cells.size(); ++i) {
        cells[i]->GetNode().SetActive(i < rewards.size());
        if (i < rewards.size()) cells[i]->Init(rewards[i]);
    }
}

void RewardTopTipController::OnFrame() {
    if (AllTipAnchors::Instance().topTips.IsDismissed(Child("Root/BG"))) CloseTipWindows();
}

}
