#include "events/orders/line/LimitOrderLineBadge.h"

#include "events/orders/line/LimitOrderLineModel.h"
#include "game/economy/UserData.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "platform/core/Format.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void LimitOrderLineBadge::OnCreate() {
    GetNode().SetName("LimitOrder");
    Child<Button>("Panel").clicked.Add([] { UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupLimitOrder); });
}

void LimitOrderLineBadge::Init(const StorageOrderItem& order) {
    bool isOfChain = TypeOfOrder(order) == OrderType::LimitLine;
    GetNode().SetActive(isOfChain);
    Card().Child("Root/BGLimitOrderLine").SetActive(isOfChain);
    if (!isOfChain) return;

    const LimitOrderLineModel& model = LimitOrderLineModel::Instance();
    Card().Child("Root/BG").SetActive(false);
    if (ResList rewards = model.GetGroupRewards(); !rewards.empty()) {
        Child<Image>("Panel/RewardIcon").SetSprite(UserData::GetResourceIcon(rewards.front().id));
        Child<Text>("Panel/NumText").SetText(Format("x{0}", rewards.front().count));
    }
    Child<Image>("Panel/Slider/Fill").SetFillAmount(model.GetProgress());
    Child<Text>("Panel/SliderText").SetText(model.GetOrderProgress());
    Refresh(order);
}

void LimitOrderLineBadge::Refresh(const StorageOrderItem& order) {
    if (TypeOfOrder(order) != OrderType::LimitLine) return;
    LimitOrderLineModel& model = LimitOrderLineModel::Instance();
    Child<Text>("LimitOrderLineTimeGroup/Text").SetText(model.GetJoinEndTimeString());
    model.CheckJoinEnd();
}

}
