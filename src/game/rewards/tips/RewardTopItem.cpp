#include "game/rewards/tips/RewardTopItem.h"

#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "game/economy/UserData.h"
#include "game/merge/popups/MergeInfoView.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/Prize.h"
#include "game/rewards/tips/RewardTopTipController.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

void RewardTopItem::OnCreate() {
    Child<Button>("TipsBtn").clicked.Add({this, &RewardTopItem::ShowInfo});
}

void RewardTopItem::Init(const ResData& reward) {
    constexpr int typeRandomBox = 7;
    resData = reward;
    bool isResource = UserData::IsResource(reward.id);
    bool hasInfo = isResource ? UserData::CheckItemType(reward.id) == typeRandomBox &&
                                    Config::GlobalConfigManager::GetTableItemBox(reward.id)
                              : Config::GameConfigManager::GetItemConfig(reward.id) != nullptr;
    Child("TipsBtn").SetActive(hasInfo);
    if (!isResource && !hasInfo) return;
    if (SpritePtr icon = UserData::GetResourceIcon(reward.id)) Child<Image>("Icon").SetSprite(icon);
    Child<Text>("Text").SetText(AmountText(reward));
}

void RewardTopItem::ShowInfo() {
    if (UserData::IsResource(resData.id))
        CommonRewardManager::Instance().ShowRandomBoxReward(
            Child("TipsBtn").ToWorld({0, 30}), SurpriseBoxContents::Get().GetShowSurpriseBoxReward(resData.id),
            TipDirection::Top);
    else
        MergeInfoView::Instance().OpenMergeInfo(resData.id, {.position = GetNode().Position()});
}

}
