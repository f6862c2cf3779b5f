#include "game/rewards/RewardData.h"

#include "common/tree/TreeSearch.h"
#include "game/economy/UserData.h"
#include "game/rewards/Prize.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

using ExtendMethods::GetComponent;

RewardData RewardData::FromSlot(Node& slot) {
    Text* text = GetComponent<Text>(&slot, "Text");
    return {.node = &slot,
            .image = GetComponent<Image>(&slot, "Icon"),
            .tipIcon = GetComponent<Image>(&slot, "Icon/TipIcon"),
            .numText = text ? text : GetComponent<Text>(&slot, "Count"),
            .animator = slot.Get<Animator>()};
}

void RewardData::SetActive(bool isActive) const {
    if (node) node->SetActive(isActive);
    if (image) image->GetNode().SetActive(isActive);
    if (numText) numText->GetNode().SetActive(isActive);
}

void RewardData::UpdateReward(int newType, int newNum) {
    type = newType;
    num = newNum;
    if (numText) numText->SetText(AmountText({type, num}));
    if (SpritePtr icon = UserData::GetResourceIcon(type); image && icon) image->SetSprite(icon);
}

void RewardData::UpdateReward(const ResData& resData) {
    UpdateReward(resData.id, resData.count);
    if (tipIcon) tipIcon->GetNode().SetActive(false);
}

void RewardData::PlayAnimation(std::string_view animName) const {
    if (animator) animator->Play(animName);
}

}
