#include "game/widgets/CommonRewardItem.h"

#include <string>
#include <utility>

#include "game/economy/UserData.h"
#include "game/merge/popups/MergeInfoView.h"
#include "game/rewards/Prize.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

void CommonRewardItem::BindChildren() {
    if (std::exchange(isBound, true) || !GetNode().Find("TipsBtn")) return;
    auto& clicked = Child<Button>("TipsBtn").clicked;
    clicked.RemoveAll();
    clicked.Add({this, &CommonRewardItem::OpenInfo});
}

void CommonRewardItem::Init(const ResData& reward, ShowCount isShowNum) {
    resData = reward;
    BindChildren();
    bool isItem = !UserData::IsResource(reward.id);
    if (isItem) mergeItemId = reward.id;
    if (SpritePtr icon = UserData::GetResourceIcon(reward.id)) Child<Image>("Icon").SetSprite(std::move(icon));
    if (Node* info = GetNode().Find("TipsBtn")) info->SetActive(isItem);
    if (Node* count = GetNode().Find("Text")) {
        const bool isCounted = reward.count > 1 || isShowNum == ShowCount::Always;
        count->Child<Text>("").SetText(isCounted ? AmountText(reward) : "");  // a flight shows hidden parts, too
        count->SetActive(isCounted);
    }
}

void CommonRewardItem::OpenInfo() {
    MergeInfoView::Instance().OpenMergeInfo(mergeItemId, {.position = GetNode().Position()});
}

}
