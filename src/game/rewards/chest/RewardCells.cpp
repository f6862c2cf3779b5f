#include "game/rewards/chest/RewardCells.h"

#include "game/economy/UserData.h"
#include "game/rewards/Prize.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

void RewardItem::SetData(const ResData& resData) {
    if (Node* count = GetNode().Find("Root/TextBackground/Text")) {
        count->SetActive(resData.id != UserData::NoAds);
        count->Child<Text>("").SetText(AmountText(resData));
    }
    if (Node* icon = GetNode().Find("Root/Image")) {
        icon->SetActive(true);
        icon->Child<Image>("").SetSprite(UserData::GetResourceIcon(resData.id));
    }
}

void RewardItem::HideOrShow(bool isShown) {
    GetNode().SetActive(isShown);
}

void UIBoxRewardItem::SetData(const ResData& data) {
    for (const char* path : {"Root/StyleGroup", "Root/CollectionGroup"})
        if (Node* group = GetNode().Find(path)) group->SetActive(false);
    Child("Root/RewardGroup").SetActive(true);
    Child<Image>("Root/RewardGroup/Icon").SetSprite(UserData::GetResourceIcon(data.id));
    Child<Text>("Root/RewardGroup/RewardText").SetText(AmountText(data));
}

}
