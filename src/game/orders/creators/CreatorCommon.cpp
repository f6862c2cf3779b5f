#include "game/orders/creators/CreatorCommon.h"

#include <algorithm>

#include "common/random/Choice.h"
#include "config/order/OrderConfigManager.h"
#include "game/economy/ExperenceModel.h"
#include "game/merge/model/BoardTools.h"
#include "game/orders/model/BaseOrderManager.h"
#include "sdk/storage/records/Order.h"

namespace Game::CreatorCommon {

namespace {

using Config::OrderItem;

const Config::OrderConfigManager& Tables() {
    return Config::OrderConfigManager::Instance();
}

int PlayerLevel() {
    return ExperenceModel::Instance().GetLevel();
}

bool IsEarlyGame() {
    const Config::OrderCommon* rules = Tables().GetOrderCommonConfig();
    return rules && PlayerLevel() < rules->WightLocgicLimit;
}

bool WasObtained(int itemId) {
    return MergeManager::Instance().IsUnLockMergeItem(itemId);
}

Counts CountHeld(bool anyItem) {
    constexpr bool board = true, queue = false, bag = true;
    return MergeManager::Instance().GetCodeCountMap(board, queue, bag, anyItem);
}

// Tells how much more likely than its plain weight an item is, by the state of its merge line.
class LineMultipliers {
public:
    explicit LineMultipliers(const Counts& demand) {
        Counts held = GetHeldOrderItems(), everything = CountHeld(/*anyItem=*/true);
        for (const auto& [id, count] : held) {
            const OrderItem* row = Tables().GetOrderItemConfig(id);
            const TableMergeItem* item = RowOf(id);
            if (!row || !item || row->WeightMultiple != 1) continue;
            int& lowest = lines[item->in_line].lowestHeld;
            lowest = std::min<int>(lowest, item->level);
        }
        for (const Config::OrderExtend& row : Tables().OrderExtendList)
            if (everything.Has(row.Id))
                for (int line : row.ExtendMergeLines)
                    if (lines[line].lowestHeld == nothingHeld) lines[line].lowestHeld = 0;
        for (const OrderItem& row : Tables().OrderItemList) {
            const TableMergeItem* item = RowOf(row.Id);
            if (!item) continue;
            Line& line = lines[item->in_line];
            if (row.WeightMultiple == 1 && demand.Has(row.Id)) line.isDemanded = true;
            if (held.Get(row.Id) < demand.Get(row.Id)) line.isShort = true;
        }
    }

    int Of(const TableMergeItem& item) const {
        constexpr int stillWorkedOn = 1, covered = 100, idle = 1000, nextStep = 10000;
        Line line = lines.Get(item.in_line);
        if (line.isDemanded) return line.isShort ? stillWorkedOn : covered;
        return item.level > line.lowestHeld ? nextStep : idle;
    }

private:
    static constexpr int nothingHeld = INT32_MAX;
    struct Line {
        int lowestHeld = nothingHeld;
        bool isDemanded = false, isShort = false;
    };
    OrderedMap<int, Line> lines;
};

// Walks the sheet. `weigh` turns an item's plain weight into its weight in the pool; 0 leaves it out.
template <class Weigh>
ItemPool BuildPool(SlotType slot, Weigh weigh) {
    OrderPtr last = SavedOrders().lastFinishOrder.Get(static_cast<int>(slot));
    ItemPool pool;
    for (const OrderItem& row : Tables().OrderItemList) {
        const TableMergeItem* item = RowOf(row.Id);
        if (!item || row.IsRecyle || (row.ProgressUnlock == 1 && !WasObtained(row.Id))) continue;
        int64_t weight = weigh(row, *item, int64_t{CalculateDefaultWeight(row, slot, last)});
        if (weight < 1) continue;
        pool.push_back({.itemId = row.Id,
                        .weight = static_cast<int>(std::min<int64_t>(weight, INT32_MAX)),
                        .level = item->level,
                        .inLine = item->in_line,
                        .reLine = item->re_line.empty() ? 0 : item->re_line[0]});
    }
    return pool;
}

ItemPool KeepFitting(ItemPool pool, DifficultyBand band, const std::vector<int>& excludedLines) {
    std::erase_if(pool, [&](const AvailableItem& item) {
        const OrderItem* row = Tables().GetOrderItemConfig(item.itemId);
        return !row || !RowOf(item.itemId) || (band.min >= 0 && row->Difficulty < band.min) ||
               (band.max >= 0 && row->Difficulty > band.max) || std::ranges::count(excludedLines, item.inLine) > 0;
    });
    return pool;
}

}

bool IsRandomOrder(const OrderPtr& order) {
    return order && SlotOf(*order) >= SlotType::Slot1 && SlotOf(*order) <= SlotType::Slot7;
}

Counts GetCurrentOrderItemMap(Demand demand) {
    Counts counts;
    for (const OrderPtr& order : BaseOrderManager::CurrentOrders())
        if (demand == Demand::AllOrders || IsRandomOrder(order))
            for (int id : order->needItemIds) ++counts[id];
    return counts;
}

Counts GetHeldOrderItems() {
    return CountHeld(/*anyItem=*/false);
}

// ---- Pools

int CalculateDefaultWeight(const OrderItem& row, SlotType slot, const OrderPtr& lastOrder) {
    if (lastOrder && lastOrder->needItemIds.Contains(row.Id)) return 0;
    if (PlayerLevel() < row.UnlockLevel) return 0;
    if (std::ranges::count(row.ForbiddenSlot, static_cast<int>(slot)) > 0) return 0;
    if (!row.Generators.empty() && std::ranges::none_of(row.Generators, WasObtained)) return 0;
    if (std::ranges::any_of(row.DiscardBuilds, WasObtained)) return 0;
    return row.Weight;
}

ItemPool GetAvailableItems(SlotType slot, Demand whose) {
    const BaseOrderManager& orders = BaseOrderManager::Instance();
    Counts demand = GetCurrentOrderItemMap(whose);
    LineMultipliers multipliers(demand);
    return BuildPool(slot, [&](const OrderItem& row, const TableMergeItem& item, int64_t weight) {
        int gate = row.CompleteOrderId;
        bool isGated = gate > 0 && IsEarlyGame() && orders.HaveOrder(gate) && !orders.IsFinishOrder(gate);
        return isGated || demand.Has(row.Id) ? 0 : weight * multipliers.Of(item);
    });
}

ItemPool GetDefaultAvailableItems(SlotType slot) {
    return BuildPool(slot, [](const OrderItem& row, const TableMergeItem&, int64_t weight) {
        bool isGated = row.CompleteOrderId > 0 && !BaseOrderManager::Instance().IsFinishOrder(row.CompleteOrderId);
        return isGated ? 0 : weight;
    });
}

ItemPool FilterAvailableItems(const ItemPool& pool, DifficultyBand band, const std::vector<int>& excludedLines,
                              SlotType slot) {
    constexpr int widestStep = 6;
    ItemPool kept = KeepFitting(pool, band, excludedLines);
    if (!kept.empty()) return kept;
    ItemPool fallback = GetDefaultAvailableItems(slot);
    for (int step = 0; step <= widestStep && kept.empty(); ++step)
        kept = KeepFitting(fallback, band.Widened(step), excludedLines);
    return kept;
}

// ---- Drawing

const Config::OrderRandom* GetOrderRandomConfig(OrderType type) {
    for (const Config::OrderRandom* row : Tables().OrderRandomConfigs())
        if (row->OrderType == static_cast<int>(type)) return row;
    return nullptr;
}

const Config::OrderFilter* GetOrderFilterConfig(const Config::OrderRandom& row) {
    int level = PlayerLevel();
    for (int id : row.Filters) {
        const Config::OrderFilter* band = Tables().OrderFilterList.Find(id);
        if (band && level >= band->PlayerMin && (band->PlayerMax < 1 || level <= band->PlayerMax)) return band;
    }
    return nullptr;
}

const Config::OrderWeight* GetOrderWeightConfig(OrderType type) {
    if (!GetOrderRandomConfig(type)) return nullptr;
    const Config::OrderWeight* reached = nullptr;
    for (const Config::OrderWeight& row : Tables().OrderWeightList)
        if (row.Level <= PlayerLevel()) reached = &row;
    return reached;
}

const AvailableItem* RandomAvailableItemId(const ItemPool& pool) {
    std::vector<int> weights;
    for (const AvailableItem& item : pool) weights.push_back(item.weight);
    int index = IListExtensions::RandomIndexByWeight(weights);
    return index < 0 ? nullptr : &pool[static_cast<size_t>(index)];
}

void AdjustAvailableItemsWeight(const AvailableItem& first, ItemPool& pool) {
    constexpr int usualHighLevel = 9, usualRatio = 50;
    const Config::OrderCommon* rules = Tables().GetOrderCommonConfig();
    int highLevel = rules ? int(rules->HighLevel) : usualHighLevel;
    int64_t ratio = rules ? int(rules->Weight_reduce_ratio) : usualRatio;
    for (AvailableItem& item : pool) {
        bool areHigh = first.level >= highLevel && item.level >= highLevel;
        bool shareSource = item.reLine >= 1 && item.reLine == first.reLine;
        if (!areHigh && !shareSource && item.inLine != first.inLine) continue;
        Log::Debug("ABOrderLogic ----> {0} makes {1} less likely", first.itemId, item.itemId);
        item.weight = static_cast<int>(item.weight * ratio / 100);
    }
}

OrderPtr TryCreateOrder(OrderType type, SlotType slot) {
    const Config::OrderRandom* row = GetOrderRandomConfig(type);
    const Config::OrderFilter* band = row ? GetOrderFilterConfig(*row) : nullptr;
    if (!band) return nullptr;
    ItemPool pool = GetAvailableItems(slot, Demand::SlotOrders);
    auto filter = [&](int min, int max) { return FilterAvailableItems(pool, {min, max}, band->FilterMergeLine, slot); };
    return TryCreateOrder(type, slot, filter(band->FirstMin, band->FirstMax), filter(-1, band->SecondMax),
                          filter(-1, band->ThirdMax));
}

OrderPtr TryCreateOrder(OrderType type, SlotType slot, const ItemPool& first, ItemPool second, ItemPool third) {
    const Config::OrderWeight* row = GetOrderWeightConfig(type);
    if (!row) return nullptr;
    auto chance = [](const ItemPool& pool, int weight) { return pool.empty() ? 0 : weight; };
    int count =
        1 + IListExtensions::RandomIndexByWeight({chance(first, row->OneItemWeight), chance(second, row->TwoItemWeight),
                                                  chance(third, row->ThreeItemWeight)});
    if (count < 1) return nullptr;

    std::vector<int> items;
    auto draw = [&](const ItemPool& pool) {
        const AvailableItem* pick = RandomAvailableItemId(pool);
        if (pick) items.push_back(pick->itemId);
        return pick;
    };
    if (const AvailableItem* pick = draw(first); pick && IsEarlyGame()) {
        if (count >= 2) AdjustAvailableItemsWeight(*pick, second);
        if (count == 3) AdjustAvailableItemsWeight(*pick, third);
    }
    if (count >= 2) draw(second);
    if (count == 3) draw(third);
    if (items.empty()) return nullptr;
    return BaseOrderManager::Instance().GenerateOrder({.requirements = items, .type = type, .slot = slot});
}

}
