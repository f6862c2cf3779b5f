#include "events/boards/butterfly/ButterflyWorkShopPopups.h"

#include "events/boards/butterfly/ButterflyWorkShopModel.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "services/localization/LocalizeText.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

void UIPopupButterflyWorkShopStartController::OnOpen() {
    ButterflyWorkShopModel::Instance().Storage().isStart = true;
    Node* play = &Child("Root/Button");
    GuideSubSystem::Instance().RegisterTarget(ButterFlyWorkShopStart, play, {.topLayers = {play}});
    GuideSubSystem::Instance().Trigger(ButterFlyWorkShopStart);
}

void UIPopupButterflyWorkShopStartController::OnButton() {
    AnimCloseWindow(&ButterflyWorkShopModel::OpenMainPopup);
}

void UIPopupButterflyWorkShopRewardController::PrivateAwake() {
    BindClick("Root/Button", [this] { OnCloseClicked(); });
}

void UIPopupButterflyWorkShopRewardController::OnOpen() {
    const TableMergeItem* item = RowOf(args.itemId);
    Child("Root/Reward").SetActive(item != nullptr);
    if (!item) return;
    Child<Image>("Root/Reward").SetSprite(UserData::GetResourceIcon(item->id));
    Child("Root/Reward/Text").Require<LocalizeText>()->SetTerm(item->name_key);
}

}
