#include "game/pools/PoolCreator.h"

#include <utility>

#include "common/pool/ObjectPoolManager.h"
#include "common/pool/ObjectPoolName.h"
#include "config/order/OrderConfigManager.h"
#include "framework/Feature.h"
#include "game/orders/strip/CustomerPortrait.h"

namespace Game {

void PoolCreator::InitPool() {
    using namespace ObjectPoolName;
    constexpr std::pair<const char*, int> fixedPools[] = {{CommonTrail, 10},        {CommonHintStars, 10},
                                                          {MergeItem, 3},           {CommonNum, 1},
                                                          {CommonBgEffect, 3},      {CommonOpen, 3},
                                                          {ResourceItem, 10},       {ShopItemNormalPath, 6},
                                                          {ShopItemEnergyPath, 2},  {ShopItemDailyFreePath, 1},
                                                          {ShopItemPig, 1},         {ShopItemBattlePass, 1},
                                                          {FishBundlePath, 1},      {ShopItemFlashPath, 6},
                                                          {ShopItemSpecialPath, 2}, {MergePackageUnit, 30},
                                                          {vfx_ComboMerge_01, 1},   {vfx_ComboMerge_02, 1},
                                                          {vfx_ComboMerge_03, 1},   {vfx_ComboMerge_04, 1}};
    for (auto [name, count] : fixedPools) ObjectPoolManager::Instance().CreatePool(name, count);

    const auto& orders = Config::OrderConfigManager::Instance();
    for (const auto* heads : {&orders.OrderHeadList, &orders.OrderHead2List})
        for (const Config::OrderHead& head : *heads) CustomerPortrait::CreatePool(head.SkeletonName);
}

void AddPools(Feature& feature) {
    feature.OnInitManager(ManagerStep::Pools, [](bool) { PoolCreator::InitPool(); });
}

}
