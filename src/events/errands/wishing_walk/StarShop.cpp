// Serves an order that carries stars at once, for the gems that its missing items cost.
#include <algorithm>
#include <cmath>

#include "common/random/Choice.h"
#include "config/order/OrderConfigManager.h"
#include "events/errands/ErrandEvents.h"
#include "events/errands/wishing_walk/StarJourneyModel.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/UserData.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderController.h"
#include "sdk/storage/records/Order.h"

namespace Game {

namespace {

const Config::StarJourneyConfigManager& ShopSheets() {
    return Config::StarJourneyConfigManager::Instance();
}

const Config::StarJourneyConfig* FindShopRow(int orderType) {
    for (const auto& limit : ShopSheets().StarJourneyTaskLimitList)
        if (limit.OrderType == orderType)
            for (const Config::StarJourneyConfig& row : ShopSheets().StarJourneyConfigList)
                if (row.StarNum == limit.LimitNum) return &row;
    return nullptr;
}

}

StarJourneyModel::Price StarJourneyModel::GetGemBuyPrice(const StorageOrderItem& order) const {
    constexpr int usualDivisor = 50, whole = 100;
    Price price;
    int total = 0;
    for (const auto& [id, need] : BaseOrderManager::GetOrderRequirementMap(order)) {
        BaseOrderManager::Stock stock = BaseOrderManager::CountStock(id);
        for (int n = stock.onBoard + stock.inBags; n < need; ++n) {
            price.missing.push_back(id);
            total += Config::OrderConfigManager::Instance().GetOrderItemGemPrice(id);
        }
    }
    const Config::StarJourneyConfig* row = FindShopRow(order.type);
    int divisor = row ? int{row->Coefficient} : usualDivisor;
    if (row && Storage().taskDiscountShowDic.ContainsKey(order.id)) price.percent = row->Discount;
    float ratio = static_cast<float>(price.percent) / whole;
    price.gems = static_cast<int>(std::ceil(ratio * static_cast<float>(total) / static_cast<float>(divisor)));
    return price;
}

int StarJourneyModel::GetDiscountShowCount(int starNum) const {
    return static_cast<int>(std::ranges::count_if(Storage().taskDiscountShowDic,
                                                  [starNum](const auto& offer) { return offer.value == starNum; }));
}

void StarJourneyModel::TryRefreshDiscount() {
    StorageStarJourney& record = Storage();
    for (const Config::StarJourneyConfig& row : ShopSheets().StarJourneyConfigList) {
        int offers = GetDiscountShowCount(row.StarNum) + record.taskDiscountBuyDic.Get(row.StarNum);
        if (offers >= row.DiscountLimit) continue;
        OrderList candidates = BaseOrderManager::CurrentOrders().Copy();
        std::erase_if(candidates, [&](const OrderPtr& order) {
            return record.taskStarNumDic.Get(order->id) == 0 || FindShopRow(order->type) != &row;
        });
        if (!candidates.empty())
            record.taskDiscountShowDic.Set(IListExtensions::RandomPickOne(candidates)->id, row.StarNum);
    }
    EventEnum::STAR_JOURNEY_UPDATE_DISCOUNT.Post();
}

void StarJourneyModel::OrderComplete(const std::string& orderId, bool isDiscountBuy) {
    StorageStarJourney& record = Storage();
    int stars = record.taskStarNumDic.Get(orderId);
    if (stars == 0) return;
    if (isDiscountBuy) record.taskDiscountBuyDic.Set(stars, record.taskDiscountBuyDic.Get(stars) + 1);
    record.taskDiscountShowDic.Remove(orderId);
    record.buyOrderList.Add(orderId);
    EventEnum::STAR_JOURNEY_UPDATE_DISCOUNT.Post();
}

bool StarJourneyModel::Buy(const OrderPtr& order) {
    const Price price = GetGemBuyPrice(*order);
    UserData& player = UserData::Instance();
    const BaseOrderController* strip = BaseOrderController::Instance();
    const bool isOnBoard = strip && strip->IsShown();
    BaseOrderArea* card = isOnBoard ? strip->GetOrderArea(order->id) : nullptr;
    if (price.gems < 1 || (isOnBoard && !card)) return false;
    if (!player.CanAfford(UserData::Diamond, price.gems)) {
        constexpr const char* source = "StarJourneyShop";
        BuyResourceManager::Instance().TryShowBuyResource(UserData::Diamond, source, std::to_string(price.gems),
                                                          source);
        return false;
    }
    const bool isDiscount = price.percent < 100;
    if (card) return card->OnSpecialComplete(isDiscount, price.gems);
    // At home there is nothing to animate.
    return BaseOrderManager::Instance()
        .Serve(order, {.checkHave = false, .isDiscount = isDiscount, .gems = price.gems})
        .has_value();
}

}
