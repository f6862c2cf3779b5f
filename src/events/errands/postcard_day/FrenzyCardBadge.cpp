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
    isOpenOrder = std::ranges::count(BaseOrderManager::CurrentOrders(), &order, &OrderPtr::get) > 0;
    Refresh(order);
}

// While the card hangs there, new sheets may change what the order brings, and an album may begin or end.
void FrenzyCardBadge::Refresh(const StorageOrderItem& order) {
    const int card = isOpenOrder ? FrenzyCardModel::Instance().GetOrderRewardCardId(order) : 0;
    GetNode().SetActive(card > 0);
    if (card <= 0) return;
    const bool isRefused = LaterUse::IsRefused({card, 1});
    if (card == shownCard && isRefused == isExchanged) return;
    shownCard = card;
    isExchanged = isRefused;
    const auto* item = isRefused ? nullptr : Config::GlobalConfigManager::GetTableItem(card);
    Child<Image>("FrenzyCardIcon")
        .SetSprite(item ? Assets::FindSprite("FrenzyCardAtlas", item->image)
                        : UserData::GetResourceIcon(WhatArrives({{card, 1}}).front().id));
}

}
