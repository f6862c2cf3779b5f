/*
 * Answers questions about orders by searching the loaded rows: which random rules have group 0,
 * what an item is worth, and which customer comes next. The numeric getters fall back to 0, so a
 * caller that must tell an unlisted item from one worth 0 asks IsOrderItem.
 */
#include "config/order/OrderConfigManager.h"

#include <algorithm>

#include "platform/core/Random.h"

namespace Config {

std::vector<const OrderRandom*> OrderConfigManager::OrderRandomConfigs() const {
    return OrderRandomList.Where([](const OrderRandom& row) { return row.Group == 0; });
}

int OrderConfigManager::GetOrderItemPrice(int itemId) const {
    const OrderItem* item = GetOrderItemConfig(itemId);
    return item ? item->Price : 0;
}
int OrderConfigManager::GetOrderItemDifficulty(int itemId) const {
    const OrderItem* item = GetOrderItemConfig(itemId);
    return item ? item->Difficulty : 0;
}
int OrderConfigManager::GetOrderItemGemPrice(int itemId) const {
    const OrderItem* item = GetOrderItemConfig(itemId);
    return item ? item->DiamondPrice : 0;
}

std::string OrderConfigManager::GetHeadSkeletonName(int headId) const {
    const OrderHead* head = GetOrderHeadConfig(headId);
    if (!head) return {};
    return head->SkeletonName;
}

std::vector<const OrderHead*> OrderConfigManager::GetHeadConfigByType(int type) const {
    return OrderHead2List.Where([type](const OrderHead& head) { return head.Type == type; });
}

int OrderConfigManager::RandomHeadId(int type, const Ints& waiting) const {
    const std::vector<const OrderHead*> all = GetHeadConfigByType(type);
    std::vector<const OrderHead*> free = all;
    // Heads 1 and 2 show the same figure.
    if (std::any_of(waiting.begin(), waiting.end(), [](int id) { return id == 1 || id == 2; }))
        free.erase(free.begin(), free.begin() + std::min<std::ptrdiff_t>(2, std::ssize(free)));
    std::erase_if(free,
                  [&](const OrderHead* head) { return std::count(waiting.begin(), waiting.end(), head->Id) > 0; });
    // When every customer of the type waits already, one of them comes again: with only 5 and 6 of
    // that type and both waiting, free is empty and the draw is made from all.
    const auto& choice = free.empty() ? all : free;
    return choice.empty()
               ? 0
               : choice[static_cast<size_t>(Platform::Random::Shared().Int(0, static_cast<int>(choice.size())))]->Id;
}

}
