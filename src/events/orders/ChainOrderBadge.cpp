#include "events/orders/ChainOrderBadge.h"

#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "platform/core/Format.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "ui/windows/UIManager.h"

namespace Game {

void ChainOrderBadge::OnCreate() {
    GetNode().SetName(std::string(Own().name));
    Child<Button>("Panel").clicked.Add({this, [this] {
                                            // After the last delivery the window comes by itself, with the prize.
                                            if (!BaseOrderManager::Instance().IsDelivering())
                                                UIManager::Instance().OpenHomeWindow(Own().window);
                                        }});
}

void ChainOrderBadge::Init(const StorageOrderItem& order) {
    OrderType type = TypeOfOrder(order);
    Card().Child("Root/BGLimitOrderLine").SetActive(type == OrderType::LimitLine || type == OrderType::CrazeOrder);
    GetNode().SetActive(IsOwn(order));
    if (!IsOwn(order)) return;

    Card().Child("Root/BG").SetActive(false);
    Refresh(order);
}

// All of it may change while the card is in sight: the server may send the run other sheets.
void ChainOrderBadge::Refresh(const StorageOrderItem& order) {
    if (!IsOwn(order)) return;
    if (const ResList rewards = WhatArrives(Prize()); !rewards.empty()) {
        Child<Image>("Panel/RewardIcon").SetSprite(UserData::GetResourceIcon(rewards.front().id));
        Child<Text>("Panel/NumText").SetText(Format("x{0:N0}", rewards.front().count));
    }
    Child<Image>("Panel/Slider/Fill").SetFillAmount(Share());
    Child<Text>("Panel/SliderText").SetText(Progress());
    Child<Text>("LimitOrderLineTimeGroup/Text").SetText(TimeLeft());
    ShowMore();
    CheckJoinEnd();
}

}
