#include "events/errands/postcard_day/FrenzyCardModel.h"

#include <algorithm>

#include "events/errands/postcard_day/FrenzyCardConfigManager.h"
#include "events/kit/model/EventPopUps.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/orders/model/OrderValue.h"
#include "game/orders/strip/OrderDelivery.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"

namespace Game {

FrenzyCardModel::FrenzyCardModel()
    : EventModel({.key = "postcard_day",
                  .type = "OPS_EVENT_TYPE_FRENZY_CARD",
                  .unlock = FuncUnlockType::FrenzyCardUnlock,
                  .loadSheets = LoadSheets<Config::FrenzyCardConfigManager>},
                 &StorageHome::frenzyCard) {}

int FrenzyCardModel::GetOrderRewardCardId(const StorageOrderItem& order) const {
    if (!IsRunning()) return 0;
    int difficulty = CommonUtils::GetTaskGetDifficulty(&order);
    for (const Config::FrenzyCardReward& row : Config::FrenzyCardConfigManager::Instance().FrenzyCardRewardList) {
        if (row.SlotId != order.slot) continue;
        auto boundsBelow = std::ranges::lower_bound(row.OrderPriceMax, difficulty) - row.OrderPriceMax.begin();
        if (boundsBelow > 0) return row.RewardCardId[static_cast<size_t>(boundsBelow - 1)];
    }
    return 0;
}

void FrenzyCardModel::AddFrenzyCard(const ServedOrder& served) {
    int cardId = GetOrderRewardCardId(*served.order);
    if (cardId == 0) return;
    const ResData arriving = WhatArrives({{cardId, 1}}).front();  // energy while there is no album
    const Vec3 from = served.BadgePosition(OrderBadgeKind::FrenzyCard);
    UserData::Instance().AddRes(cardId, 1, {Protocol::ITEM_CHANGE_REASON_MOLE_FRENZYCARD_GET});
    arriving.id == cardId ? OrderDelivery::FlyFrenzyCard(cardId, from) : OrderDelivery::FlyRewardAnim(arriving, from);
}

bool FrenzyCardModel::CanShowJoin() {
    return IsRunning() && PopUpOnce(Storage().isJoin, UINameConst::UIPopupFrenzyCard);
}

}
