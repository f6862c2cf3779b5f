#include "events/offers/mystery/MysteryGiftChoice.h"

#include <algorithm>
#include <iterator>
#include <optional>

#include "common/random/Choice.h"
#include "config/merge/GameConfigManager.h"
#include "config/order/OrderConfigManager.h"
#include "game/merge/model/MergeManager.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderController.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "sdk/storage/records/Order.h"

namespace Game::MysteryGiftChoice {

namespace {

using IListExtensions::RandomPickOne;

std::optional<PriceBand> DrawBand() {
    const Ad::MysteryGift* row = AdConfigHandle::Instance().GetMysteryGift();
    if (!row) return {};
    const std::vector<int>* bands[] = {&row->Reward1, &row->Reward2, &row->Reward3, &row->Reward4};
    int index = CommonUtils::RandomIndexByWeight(row->Weight);
    if (index < 0 || index >= std::ssize(bands) || bands[index]->size() < 2) return {};
    return PriceBand{(*bands[index])[0], (*bands[index])[1]};
}

enum class Holdings { Counted, Ignored };

std::vector<int> LackingItems(const StorageOrderItem& order, Holdings holdings) {
    MergeManager& merge = MergeManager::Instance();
    const MergeManager::ItemCounts inBag = merge.GetBagItemCounts(MergeBoardEnum::Main);
    const MergeManager::ItemCounts& onBoard = merge.GetMergeItemCounts(MergeBoardEnum::Main);
    auto countIn = [](const MergeManager::ItemCounts& counts, int id) { return counts.Has(id) ? *counts.Find(id) : 0; };

    std::vector<int> lacking;
    for (size_t i = 0; i < std::min(order.needItemIds.Count(), order.needItemNums.Count()); ++i) {
        int id = order.needItemIds[i];
        int held = holdings == Holdings::Counted ? countIn(onBoard, id) + countIn(inBag, id) : 0;
        if (held < order.needItemNums[i]) lacking.push_back(id);
    }
    return lacking;
}

int PickFromLineOf(int wanted, PriceBand band) {
    const auto* item = Config::GameConfigManager::GetItemConfig(wanted);
    const auto* line = item ? Config::GameConfigManager::GetMergeLine(item->in_line) : nullptr;
    if (!line || line->output.empty()) return 0;
    auto priceOf = [](int id) { return Config::OrderConfigManager::Instance().GetOrderItemGemPrice(id); };

    std::vector<int> cheaper, inBand;
    bool isAboveWanted = false;
    for (int id : line->output) {
        isAboveWanted |= id == wanted;
        int price = priceOf(id);
        // A high item that no order asks for has no price, but that does not make it cheap.
        if (price >= priceOf(wanted) || (price == 0 && isAboveWanted)) continue;
        cheaper.push_back(id);
        if (band.lowest <= price && price <= band.highest) inBand.push_back(id);
    }
    if (!inBand.empty()) return RandomPickOne(inBand);
    return cheaper.empty() ? line->output.front() : RandomPickOne(cheaper);
}

}

int Choose() {
    std::optional<PriceBand> band = DrawBand();
    const BaseOrderController* strip = BaseOrderController::Instance();
    if (!band || !strip) return 0;
    std::vector<const StorageOrderItem*> orders;
    for (const BaseOrderArea* card : strip->GetNotCompletedOrders())
        if (card->Order()) orders.push_back(card->Order().get());
    return Choose(orders, *band);
}

int Choose(const std::vector<const StorageOrderItem*>& orders, PriceBand band) {
    using enum OrderType;
    for (OrderType type : {Random5, Random3, Random4, Random2, Random1, Total}) {
        std::vector<const StorageOrderItem*> ofType = orders;
        if (type != Total) std::erase_if(ofType, [type](const auto* order) { return TypeOfOrder(*order) != type; });
        if (ofType.empty()) continue;
        std::vector<int> lacking =
            LackingItems(*RandomPickOne(ofType), type == Total ? Holdings::Ignored : Holdings::Counted);
        if (lacking.empty()) continue;
        int gift = PickFromLineOf(RandomPickOne(lacking), band);
        if (Config::GameConfigManager::GetItemConfig(gift)) return gift;
    }
    return 0;
}

}
