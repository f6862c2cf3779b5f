#include "store/model/PurchaseReports.h"

#include "config/global/ShopTables.h"
#include "game/orders/model/BaseOrderManager.h"
#include "liveops/groups/AdConfigHandle.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/BIManager.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/ProductKind.h"
#include "store/model/ShopShorthands.h"

namespace Game {

using Config::TableShop;

namespace {

struct KindLabel {
    eProductType type;
    std::string_view label;
    bool namesOrder = false;
};
constexpr KindLabel kindLabels[] = {
    {eProductType::Diamond, "diamond"},
    {eProductType::Bundle, "bundle"},
    {eProductType::PigBank, "PigBank"},
    {eProductType::RvShop, "rvshop"},
    {.type = eProductType::GiftBagLink, .label = "GiftGagLink", .namesOrder = true},
    {.type = eProductType::GiftBagLinkTwo, .label = "GiftGagLink", .namesOrder = true},
    {eProductType::BuyResources, "buyResources"},
    {eProductType::OneAndOne, "oneandone"},
    {eProductType::OneAndTwo, "oneandtwo"},
    {eProductType::OneAndThree, "oneandthree"},
    {eProductType::OneAndFour, "oneandfour"},
    {eProductType::CardPack, "cardPack"},
};

constexpr int reportedOrderSlots[] = {1, 2, 3, 4, 5, 6, 7, 50, 55, 60, 70, 80};

}

void PurchaseReports::Send(Protocol::CommonMonetizationIAPEventType type,
                           Protocol::CommonMonetizationIAPEventFailedReason reason, const std::string& productId,
                           std::vector<std::string> params) const {
    params.insert(params.begin(), {context.data1, context.data2, context.data3});
    BIManager::Instance().SendCommonMonetizationIAPEvent(type, "CommonMonetizationEventPlacementNone", reason,
                                                         productId, {}, std::move(params));
}

void PurchaseReports::Clicked(const TableShop& row) const {
    Send(Protocol::COMMON_MONETIZATION_EVENT_IAP_PURCHASE_CLICK, Protocol::COMMON_MONETIZATION_EVENT_REASON_IAP_NONE,
         row.product_id, {std::to_string(row.id)});
}

void PurchaseReports::TakeResult(const std::string& productId, const std::string& transactionId) {
    context.productId = productId;
    context.transactionId = transactionId;
    context.data1 = std::to_string(SavedHome().curRoomId);
    context.data3 = std::to_string(AdConfigHandle::Instance().GetCommonID());
}

void PurchaseReports::Succeeded(const TableShop& row) const {
    uint32_t purchases = SavedCommon().revenueCount;
    Send(Protocol::COMMON_MONETIZATION_EVENT_IAP_PURCHASE_SUCCESS, Protocol::COMMON_MONETIZATION_EVENT_REASON_IAP_NONE,
         context.productId, {std::to_string(row.id), std::to_string(purchases)});
    GameBIManager::SendPurchaseCompleteThirdBI(row.id);
}

void PurchaseReports::Failed(const TableShop& row, StoreFailureReason reason) const {
    Send(Protocol::COMMON_MONETIZATION_EVENT_IAP_PURCHASE_NOT_SUCCESS,
         reason == StoreFailureReason::UserCancelled ? Protocol::COMMON_MONETIZATION_EVENT_REASON_IAP_CANCEL
                                                     : Protocol::COMMON_MONETIZATION_EVENT_REASON_IAP_VERIFY_FAILED,
         context.productId, {std::to_string(row.id)});
}

void PurchaseReports::Paid(const TableShop& row) {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_IAP_SHOP_ID, std::to_string(row.id),
                                            NumberText(float(row.price)));
}

void PurchaseReports::Bought(const TableShop& row, const std::string& source) {
    for (const auto& [type, label, namesOrder] : kindLabels) {
        if (int(type) != row.productType) continue;
        GameBIManager::Texts extras = {{"type", "iap"}};
        if (type != eProductType::Diamond) extras["amount"] = NumberText(float(row.price));
        std::string order = namesOrder ? std::to_string(BaseOrderManager::Instance().GetCurMaxTaskID()) : "";
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_STORE_BUY_SUCCESS, source, order,
                                                std::string(label), extras);
    }
}

// An order reads "3&101_2;205_1;": its slot, then each item with its count. Orders of one slot are joined by "#".
void PurchaseReports::SendTaskInfoBI() {
    const auto& orders = BaseOrderManager::CurrentOrders();
    if (orders.IsEmpty()) return;
    GameBIManager::Texts bySlot;
    for (const auto& order : orders) {
        if (!order || !std::ranges::count(reportedOrderSlots, order->slot.Get())) continue;
        std::string& text = bySlot[std::to_string(order->slot)];
        text += Format(text.empty() ? "{0}&" : "#{0}&", order->slot);
        for (size_t i = 0; i < order->needItemIds.Count(); ++i)
            text += Format("{0}_{1};", order->needItemIds[i], order->needItemNums[i]);
    }
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_RECHARGE_TASK_LIST, {}, {}, {}, bySlot);
}

}
