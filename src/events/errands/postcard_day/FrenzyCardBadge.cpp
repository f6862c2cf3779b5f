#include "events/errands/postcard_day/FrenzyCardBadge.h"

#include <algorithm>

#include "config/global/GlobalConfigManager.h"
#include "config/global/ItemTables.h"
#include "events/errands/postcard_day/FrenzyCardModel.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/orders/model/BaseOrderManager.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "sdk/storage/records/Order.h"

namespace Game {

void FrenzyCardBadge::Init(const StorageOrderItem& order) {
    askedInRun.clear();
    Refresh(order);
}

void FrenzyCardBadge::Refresh(const StorageOrderItem& order) {
    const FrenzyCardModel& model = FrenzyCardModel::Instance();
    bool isRunning = model.IsCanShowActivity();
    if (isRunning && askedInRun != model.ActivityId) {
        askedInRun = model.ActivityId;
        bool isOpenOrder = std::ranges::count(BaseOrderManager::CurrentOrders(), &order, &OrderPtr::get) > 0;
        cardId = isOpenOrder ? model.GetOrderRewardCardId(order) : 0;
        const int arriving = cardId > 0 ? WhatArrives({{cardId, 1}}).front().id : 0;
        const auto* item = cardId > 0 ? Config::GlobalConfigManager::GetTableItem(cardId) : nullptr;
        if (item)
            Child<Image>("FrenzyCardIcon")
                .SetSprite(arriving == cardId ? Assets::FindSprite("FrenzyCardAtlas", item->image)
                                              : UserData::GetResourceIcon(arriving));
    }
    GetNode().SetActive(isRunning && cardId > 0);
}

}
