#include "events/orders/limittime/UIPopupLimitedTimeOrderController.h"

#include "events/orders/limittime/LimitTimeOrderModel.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/Node.h"

namespace Game {

void UIPopupLimitedTimeOrderController::OnOpen() {
    OrderPtr order = LimitTimeOrderModel::Instance().OpenOrder();
    Child("Root/Deal").SetActive(order != nullptr);
    if (!order) return;
    Child<RewardRow>("Root/Deal/Tray/Wishes")
        .Show(ResData::FromLists(order->needItemIds.Copy(), order->needItemNums.Copy()));
    Child<RewardRow>("Root/Deal/Prize/Rewards")
        .Show(ResData::FromLists(order->extraRewardIds.Copy(), order->extraRewardNums.Copy()));
}

int64_t UIPopupLimitedTimeOrderController::TimeLeft() const {
    const LimitTimeOrderModel& model = LimitTimeOrderModel::Instance();
    return model.GetJoinLeftTime() > 0 ? model.GetOpenDuration() : 0;
}

}
