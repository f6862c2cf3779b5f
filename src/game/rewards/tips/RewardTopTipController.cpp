#include "game/rewards/tips/RewardTopTipController.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "common/view/FitInScreen.h"
#include "config/global/GlobalConfigManager.h"
#include "game/economy/RewardBoxes.h"
#include "game/rewards/tips/RewardTopItem.h"
#include "game/rewards/tips/TipAnchors.h"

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
    FitIntoScreen();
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

// Without room above the box it hangs below, so the boxes of the other orders stay free.
void RewardTopTipController::FitIntoScreen() {
    constexpr float arrowReach = 210, distance = 0.22f;
    Node &root = Child("Root"), &arrow = Child("Root/BG/Arrow");
    auto standBeside = [&](float side, float away, float arrowHeight, float arrowAngle) {
        root.SetLocalScale(1);
        root.SetPivot({0.5f, side});
        root.SetPosition(args.position + Vec3{0, away});
        const Vec3 moved = XUtility::SetUIRectInScreen(&root);
        arrow.SetAnchors({0.5f, side}, {0.5f, side});
        arrow.SetLocalAngle(arrowAngle);
        arrow.SetAnchoredPosition({std::clamp(-moved.x / root.WorldScale().x, -arrowReach, arrowReach), arrowHeight});
        return moved.y;
    };
    if (standBeside(0, distance, -4, 0) < 0) standBeside(1, -distance, 10, 180);
}

void RewardTopTipController::OnFrame() {
    if (AllTipAnchors::Instance().topTips.IsPressedBeside(Child("Root/BG"))) CloseTipWindows();
}

}
