#include "events/orders/limittime/LimitTimeOrderBadge.h"

#include "events/orders/limittime/LimitTimeOrderModel.h"
#include "game/economy/RewardExchange.h"
#include "game/orders/strip/BaseOrderArea.h"

namespace Game {

void LimitTimeOrderBadge::Init(const StorageOrderItem& order) {
    isEventOrder = TypeOfOrder(order) == OrderType::LimitTime;
    Card().Child("Root/BGLimitedTimeOrder").SetActive(isEventOrder);
    if (isEventOrder) Card().Child("Root/BG").SetActive(false);
    OrderValueBadge::Init(order);
}

void LimitTimeOrderBadge::Refresh(const StorageOrderItem& order) {
    OrderValueBadge::Refresh(order);
    if (!isEventOrder) return;
    LimitTimeOrderModel& model = LimitTimeOrderModel::Instance();
    Card().ShowCountdown(model.GetJoinLeftTime());
    model.CheckJoinEnd();
}

ResData LimitTimeOrderBadge::ValueOf(const StorageOrderItem& order) const {
    const ResList prize = WhatArrives(ResData::FromLists(order.extraRewardIds.Copy(), order.extraRewardNums.Copy()));
    return prize.empty() ? ResData() : prize.front();
}

}
