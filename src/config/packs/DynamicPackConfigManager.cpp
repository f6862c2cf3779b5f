/*
 * Loads five tables and groups the random packages by price for later draws. The groups and
 * dailyPackValues hold pointers to rows, so they are built after the tables they point into are
 * loaded.
 */
#include "config/packs/DynamicPackConfigManager.h"

#include "platform/core/Random.h"

namespace Config {

void DynamicPackConfigManager::InitConfigs() {
    taskPackages.Load("configs/dynamicpack/taskpackage");
    taskRandomPackages.Load("configs/dynamicpack/taskrandompackage");
    dailyPackPriceRules.Load("configs/dynamicpack/dailypackpricerules");
    taskPackageDefaults.Load("configs/dynamicpack/taskpackagedefault");
    dailyPackValueRows.Load("configs/dynamicpack/dailypackvalue");
    dailyPackValues = dailyPackValueRows.First();
    // Emptied first, so that another InitConfigs leaves no row twice in a group and no pointer
    // from the load before.
    dicRandomPackages.clear();
    for (const TableTaskRandomPackage& row : taskRandomPackages) dicRandomPackages[row.price].push_back(&row);
}

DynamicPackConfigManager::RandomPackages DynamicPackConfigManager::GetNearlyRandomPackages(float /*price*/) const {
    return dicRandomPackages.empty() ? RandomPackages() : dicRandomPackages.begin()->second;
}

// The price must equal a key exactly, or the group of the lowest price is used.
DynamicPackConfigManager::RandomPackages DynamicPackConfigManager::GetRandomPackages(float price,
                                                                                     int randomCount) const {
    auto found = dicRandomPackages.find(price);
    RandomPackages group = found != dicRandomPackages.end() ? found->second : GetNearlyRandomPackages(price);
    if (randomCount <= 0) return group;
    if (std::ssize(group) < randomCount) return {};
    RandomPackages drawn;
    // Each draw is erased from the local copy, so no row comes twice and the stored group keeps
    // its rows. Two draws from three rows leave one behind.
    while (std::ssize(drawn) < randomCount) {
        auto next = group.begin() + Platform::Random::Shared().Int(0, static_cast<int>(group.size()));
        drawn.push_back(*next);
        group.erase(next);
    }
    return drawn;
}

}
