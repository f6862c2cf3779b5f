#include "game/orders/creators/FixedCreators.h"

#include <algorithm>

#include "common/random/Choice.h"
#include "config/order/OrderConfigManager.h"
#include "game/economy/ExperenceModel.h"
#include "game/merge/model/BoardTools.h"
#include "game/orders/model/BaseOrderManager.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"

namespace Game {

namespace {

constexpr const char* freeOrderKey = "Key_CreatorFree";

// Until the first login succeeds, the first start on this device counts.
int64_t InstalledAt() {
    auto firstLogin = static_cast<int64_t>(SavedCommon().installedAt.Get());
    return firstLogin > 0 ? firstLogin : SavedHome().localFirstRunTimeStamp.Get();
}

bool AsksForRealItems(int rowId, const std::vector<int>& items) {
    bool isSound = std::ranges::any_of(items, [](int id) { return id > 0; }) &&
                   std::ranges::all_of(items, [](int id) { return id < 1 || RowOf(id); });
    if (!isSound) Log::Warning("the scripted order {0} asks for an item that does not exist and is left out", rowId);
    return isSound;
}

// Nobody stands in the strip twice. Returns 0, which picks another neighbour, if this one is waiting already.
int HeadUnlessWaiting(int headId) {
    for (const OrderPtr& order : BaseOrderManager::CurrentOrders())
        if (order->headId == headId) return 0;
    return headId;
}

}

bool CreatorFix::CanCreate(SlotType) {
    return SavedOrders().fixIndex < static_cast<int>(Config::OrderConfigManager::Instance().OrderFixList.Count());
}

OrderPtr CreatorFix::TryCreateOrder(SlotType slot, const OrderPtr&) {
    Saved<int>& index = SavedOrders().fixIndex;
    while (const auto* row = Config::OrderConfigManager::Instance().OrderFixList.At(static_cast<size_t>(index.Get()))) {
        if (ExperenceModel::Instance().GetLevel() < row->UnlockLevel) break;
        if (std::ranges::count(row->Slots, static_cast<int>(slot)) == 0) break;
        ++index;
        if (!AsksForRealItems(row->Id, row->Requirements)) continue;
        return BaseOrderManager::Instance().GenerateOrder({.id = row->Id,
                                                           .requirements = row->Requirements,
                                                           .type = OrderType::Fix,
                                                           .slot = slot,
                                                           .headId = HeadUnlessWaiting(row->HeadId)});
    }
    return nullptr;
}

bool CreatorFree::CanCreate(SlotType slot) {
    constexpr int64_t firstDayMs = 86'400'000, waitSeconds = 28'800;
    if (slot < SlotType::Slot1 || slot > SlotType::Slot3) return false;
    if (NowMs() - InstalledAt() < firstDayMs) return false;

    auto& timers = SavedOrders().orderRefreshTime;
    int64_t since = timers.Get(freeOrderKey);
    if (since == 0 || since > Now()) {
        timers.Set(freeOrderKey, Now());
        return false;
    }
    if (Now() - since <= waitSeconds) return false;
    timers.Set(freeOrderKey, 0);
    return true;
}

OrderPtr CreatorFree::TryCreateOrder(SlotType slot, const OrderPtr&) {
    constexpr int tooHigh = 7;
    constexpr bool board = true, queue = false, bag = false;
    auto levels = MergeManager::Instance().GetCodeLevelMap(board, queue, bag);
    levels.erase(levels.lower_bound(tooHigh), levels.end());
    if (levels.empty()) return nullptr;
    int item = IListExtensions::RandomPickOne(levels.rbegin()->second);
    SavedOrders().orderRefreshTime.Set(freeOrderKey, Now());
    return BaseOrderManager::Instance().GenerateOrder({.requirements = {item}, .type = OrderType::Free, .slot = slot});
}

OrderPtr CreatorMergeLineFix::TryCreateOrder(int itemId) {
    BaseOrderManager& orders = BaseOrderManager::Instance();
    for (const Config::OrderMergeLineFix& row : Config::OrderConfigManager::Instance().OrderMergeLineFixList) {
        if (row.UnlockParam != itemId || orders.IsFinishOrder(row.Id) || orders.HaveOrder(row.Id)) continue;
        if (!AsksForRealItems(row.Id, row.Requirements)) continue;
        Log::Debug("ABOrderLogic ---->  创建合成链固定任务 mergeid:{0}", itemId);
        return orders.GenerateOrder({.id = row.Id,
                                     .requirements = row.Requirements,
                                     .type = OrderType::MergeLineFix,
                                     .slot = SlotType::MergeLineFix,
                                     .headId = HeadUnlessWaiting(row.HeadId)});
    }
    return nullptr;
}

}
