#include "store/model/FlashSaleDraw.h"

#include "common/random/Choice.h"
#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "config/order/OrderConfigManager.h"
#include "game/economy/RewardedVideos.h"
#include "game/orders/model/BaseOrderManager.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "liveops/groups/AdTables.h"
#include "store/model/FlashSaleModel.h"
#include "store/model/ShopShorthands.h"

namespace Game {

namespace {

constexpr int buildingSite = 6;
constexpr size_t orderSlots[] = {3, 4};

// 0 when there is no such item.
int LineOfItem(int itemId) {
    const auto* item = Config::GameConfigManager::GetItemConfig(itemId);
    return item ? int(item->in_line) : 0;
}

bool IsBuildingItem(const Ad::FlashSale& config, int itemId) {
    return Shop::Contains(config.BuildingMergeline, LineOfItem(itemId));
}

StoreItemPtr MakeSlot(const Ad::FlashSale& config, size_t candidate, int site) {
    int id = Shop::At(config.GemItem, candidate);
    return SaleItem::Make({.itemId = id,
                           .price = Shop::At(config.GemPrice, candidate),
                           .percentages = config.GemIncrease,
                           .canBuyCount = IsBuildingItem(config, id) ? config.MaxTimes : config.GemTimes,
                           .site = site});
}

int GenerateRandomItem(const Ad::FlashSale& config, const std::vector<int>& drawn) {
    const Config::Ints &ids = config.GemItem, &weights = config.GmeWighht;
    if (ids.empty() || ids.size() != weights.size()) {
        Log::Error("GenerateRandomItem错误--------------------------{0} {1}", ids.size(), weights.size());
        return 0;
    }
    auto buildings = std::ranges::count_if(drawn, [&](int id) { return IsBuildingItem(config, id); });
    bool hasEnoughBuildings = buildings > 0 && buildings >= config.MaxLocality;
    std::vector<int> candidates, candidateWeights;
    for (size_t i = 0; i < ids.size(); ++i) {
        int line = LineOfItem(ids[i]);
        if (line && std::ranges::count(drawn, line, LineOfItem)) continue;
        if (hasEnoughBuildings && IsBuildingItem(config, ids[i])) continue;
        candidates.push_back(ids[i]);
        candidateWeights.push_back(weights[i]);
    }
    if (candidates.empty()) candidates = ids, candidateWeights = weights;
    return Shop::At(candidates, static_cast<size_t>(CommonUtils::RandomIndexByWeight(candidateWeights)));
}

// Returns 0 when the item cannot be had for videos today.
int PriceInVideos(const StorageStoreItem& item) {
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    std::string_view placement = FlashSaleModel::PlacementOf(item);
    if (!segment || segment->RvFlashSale != 1 || !RewardedVideos::Get().CanPlayRVFilterFill(placement)) return 0;
    int difficulty = Config::OrderConfigManager::Instance().GetOrderItemDifficulty(item.itemId);
    int perVideo = std::max(1, Config::GlobalConfigManager::GetNumValue("balloon_rv_price"));
    int most = Config::GlobalConfigManager::GetNumValue("balloon_rv_max_count");
    int videos = std::max(1, std::min((difficulty + perVideo - 1) / perVideo, most));
    return RewardedVideos::Get().GetRvLeftCount(placement) >= videos ? videos : 0;
}

}

FlashSaleDraw::Slots FlashSaleDraw::Scripted(const Ad::FlashSale& config) {
    Slots slots;
    for (int site : config.GemLocality) slots.push_back(MakeSlot(config, slots.size(), site));
    return slots;
}

FlashSaleDraw::Slots FlashSaleDraw::Drawn(const Ad::FlashSale& config) {
    Slots slots;
    std::vector<int> drawn;
    for (int site : config.GemLocality) {
        drawn.push_back(GenerateRandomItem(config, drawn));
        size_t candidate = Shop::IndexOf(config.GemItem, drawn.back());
        slots.push_back(MakeSlot(config, candidate < config.GemItem.size() ? candidate : 0, site));
    }
    for (const StoreItemPtr& slot : slots) {
        if (!IsBuildingItem(config, slot->itemId)) continue;
        slots.back()->site = slot->site;
        slot->site = buildingSite;
    }
    std::ranges::stable_sort(slots, {}, [](const StoreItemPtr& slot) { return slot->site.Get(); });
    return slots;
}

void FlashSaleDraw::HardTaskLogic(Slots& slots, const Ad::FlashSale& config) {
    std::vector<int> needed = config.HardItem;
    std::erase_if(needed, [](int id) { return !BaseOrderManager::Instance().IsOrderRequirementItemStorage(id); });
    for (size_t index : orderSlots) {
        if (needed.empty() || index >= slots.size()) return;
        StorageStoreItem& item = *slots[index];
        item.itemId = IListExtensions::RandomPickOne(needed);
        std::erase(needed, item.itemId.Get());
        item.canBuyCount = 1;
        item.priceIdex.Clear();
        if (FlashSaleModel::PlacementOf(item).empty()) continue;
        int videos = PriceInVideos(item);
        item.price = videos ? videos : Shop::At(config.HardPrice, Shop::IndexOf(config.HardItem, item.itemId));
        item.priceType = videos ? SaleItem::Videos : SaleItem::Diamonds;
    }
}

}
