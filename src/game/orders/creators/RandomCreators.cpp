#include "game/orders/creators/RandomCreators.h"

#include <algorithm>

#include "common/random/Choice.h"
#include "config/order/OrderConfigManager.h"
#include "game/economy/ExperenceModel.h"
#include "game/merge/model/BoardTools.h"
#include "game/orders/model/BaseOrderManager.h"
#include "sdk/storage/records/Order.h"

namespace Game {

namespace {

class SlotTimer {
public:
    static constexpr int64_t due = -1, justAllowed = 0;

    explicit SlotTimer(SlotType slot) : key(std::to_string(static_cast<int>(slot))) {}
    static auto& All() { return SavedOrders().orderRefreshTime; }

    int64_t Get(int64_t whenAbsent = due) const { return All().Get(key, whenAbsent); }
    void Set(int64_t value) { All().Set(key, value); }
    void Reset() {
        if (All().ContainsKey(key)) Set(due);
    }

    // The timed rule.
    bool TryPass(int waitSeconds) {
        int64_t since = Get();
        if (since == justAllowed || since > Now()) {  // a clock that was put back starts the wait anew
            Set(Now());
            return false;
        }
        if (since != due && Now() - since < waitSeconds) return false;
        Set(justAllowed);
        return true;
    }

private:
    std::string key;
};

const Config::OrderRandom* FindUnlockedRow(OrderType type) {
    const Config::OrderRandom* row = CreatorCommon::GetOrderRandomConfig(type);
    return row && ExperenceModel::Instance().GetLevel() >= row->UnlockLevel ? row : nullptr;
}

}

bool CreatorCommon::CanCreate(OrderType type, SlotType slot) {
    const Config::OrderRandom* row = FindUnlockedRow(type);
    return row && SlotTimer(slot).TryPass(row->RefreshTime);
}

void CreatorCommon::ResetRefreshTime(SlotType slot) {
    SlotTimer(slot).Reset();
}

bool CreatorRandom1::CanCreate(SlotType slot) {
    constexpr const char* budgetKey = "Key_CreatorRandom1";
    if (slot != SlotType::Slot1 && slot != SlotType::Slot2) return false;
    const Config::OrderRandom* row = FindUnlockedRow(OrderType::Random1);
    if (!row) return false;

    SlotTimer timer(slot);
    int64_t budget = SlotTimer::All().Get(budgetKey);
    bool isInBatch = timer.Get() == SlotTimer::justAllowed && budget != 0;
    if (!isInBatch) {
        if (!timer.TryPass(row->RefreshTime)) return false;
        budget = row->Point - std::ssize(BaseOrderManager::Instance().GetOrdersByType(OrderType::Random1));
    }
    if (budget <= 0) return false;
    SlotTimer::All().Set(budgetKey, budget - 1);
    return true;
}

void CreatorRandom1::ResetRefreshTime(OrderType orderType) {
    if (orderType != OrderType::Random1) return;
    SlotTimer(SlotType::Slot1).Reset();
    SlotTimer(SlotType::Slot2).Reset();
}

bool CreatorRandom2::CanCreate(SlotType slot) {
    const Config::OrderRandom* row = slot == SlotType::Slot3 ? FindUnlockedRow(OrderType::Random2) : nullptr;
    if (!row) return false;
    const auto& onBoard = MergeManager::Instance().GetMergeItemCounts(MergeBoardEnum::Main);
    for (const auto& [id, count] : CreatorCommon::GetCurrentOrderItemMap(CreatorCommon::Demand::SlotOrders))
        if (!onBoard.Has(id)) return SlotTimer(slot).TryPass(row->RefreshTime);
    SlotTimer(slot).Set(SlotTimer::justAllowed);
    return true;
}

bool CreatorRecycle::CanCreate(SlotType slot) {
    timerBeforeCheck = SlotTimer(SlotType::Slot7).Get(SlotTimer::justAllowed);
    return slot == SlotType::Slot7 && CreatorCommon::CanCreate(OrderType::Random6, slot);
}

OrderPtr CreatorRecycle::TryCreateOrder(SlotType slot, const OrderPtr&) {
    OrderPtr order = CreateFreeOrder(OrderType::Random6, slot);
    if (!order) SlotTimer(SlotType::Slot7).Set(timerBeforeCheck);
    return order;
}

OrderPtr CreatorRecycle::CreateFreeOrder(OrderType type, SlotType slot) {
    ItemPool pool = GetFreeAvailableItems(slot);
    if (pool.empty()) return nullptr;
    AvailableItem pick = IListExtensions::RandomPickOne(pool);
    std::vector<int> copies(static_cast<size_t>(pick.number), pick.itemId);
    return BaseOrderManager::Instance().GenerateOrder({.requirements = copies, .type = type, .slot = slot});
}

ItemPool CreatorRecycle::GetFreeAvailableItems(SlotType slot) {
    auto demand = CreatorCommon::GetCurrentOrderItemMap(CreatorCommon::Demand::AllOrders);
    ItemPool pool;
    for (const auto& [id, count] : CreatorCommon::GetHeldOrderItems()) {
        const Config::OrderItem* row = Config::OrderConfigManager::Instance().GetOrderItemConfig(id);
        if (!row || row->RecommendedNumber <= 0 || count - demand.Get(id) < row->TiggerNumber) continue;
        if (row->RecommendedSlots && std::ranges::count(*row->RecommendedSlots, static_cast<int>(slot)) == 0) continue;
        pool.push_back({.itemId = id, .number = row->RecommendedNumber});
    }
    return pool;
}

}
