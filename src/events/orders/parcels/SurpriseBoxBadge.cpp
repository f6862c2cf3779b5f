#include "events/orders/parcels/SurpriseBoxBadge.h"

#include "events/orders/SurpriseBoxEvents.h"
#include "events/orders/parcels/SurpriseBoxModel.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/rewards/tips/RewardTopTipController.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "ui/windows/UIManager.h"

namespace Game {

void SurpriseBoxBadge::OnCreate() {
    Child<Button>("Panel").clicked.Add({this, &SurpriseBoxBadge::ShowContents});
    RewardTopTipController::RegisterTips(Child("Panel"));  // the open bubble moves to it
    EventEnum::SURPRISE_REFRESH.Listen({this, &SurpriseBoxBadge::InitAgain});
}

void SurpriseBoxBadge::Init(const StorageOrderItem& order) {
    const SurpriseBoxModel& parcels = SurpriseBoxModel::Instance();
    box = parcels.GetItemBoxId(SlotOf(order));
    if (box > 0) Child<Image>("Panel/Icon").SetSprite(parcels.GetBoxSprite(box));
    Refresh(order);
}

void SurpriseBoxBadge::Refresh(const StorageOrderItem& /*order*/) {
    const SurpriseBoxModel& parcels = SurpriseBoxModel::Instance();
    bool isShown = box > 0 && parcels.IsJoin();
    GetNode().SetActive(isShown);
    if (!isShown) return;
    Child<Text>("Panel/TimeText").SetText(parcels.GetJoinEndTimeString());
}

void SurpriseBoxBadge::ShowContents() {
    if (BaseOrderController* strip = BaseOrderController::Instance()) strip->StopScrollView();
    UIManager::Open<UISurpriseBoxRewardTipController>({.position = GetNode().Position(), .itemBoxId = box});
}

}
