#include "events/errands/parlour/ThemeDecorationConfigManager.h"

#include "config/room/TableConfigManage.h"
#include "events/errands/parlour/ThemeDecorationModel.h"

namespace Config {

void ThemeDecorationConfigManager::Check(Game::SheetCheck& check) {
    using enum ThemeDecorationStoreItemType;
    using Rules = ThemeDecorationGlobalConfig;
    using Shelf = ThemeDecorationStoreLevelConfig;
    using Thing = ThemeDecorationStoreItemConfig;
    check.HasRows(GlobalList, StoreLevelList);
    check.Minutes(GlobalList, &Rules::PreheatTime);
    check.Minutes(GlobalList, &Rules::ExtendBuyTime);
    check.Rewards(GlobalList, &Rules::ExtendBuyRewardId, &Rules::ExtendBuyRewardNum);
    check.Each(StoreItemList, &Thing::Price, "a price", [](int price) { return price >= 0; });
    const auto barn = TableConfigManage::GetTableRoomNode(Game::ThemeDecorationModel::ActivityRoomId);
    check.Each(StoreItemList, &Thing::RewardId, "what can be delivered", [&barn](const Thing& thing) {
        auto isItsPlace = [&thing](const TableRoomNode* node) { return node->id == thing.RewardId.front(); };
        return thing.Type == BuildItem ? !thing.RewardId.empty() && std::ranges::any_of(barn, isItsPlace)
                                       : Game::PackRows::AreContents(thing.RewardId, thing.RewardNum);
    });
    check.Counted(StoreLevelList, &Shelf::Id);
    check.Names(StoreLevelList, &Shelf::StoreItemList, StoreItemList);
    check.Once(StoreLevelList, &Shelf::StoreItemList);
    check.Sorted(TaskRewardList, &ThemeDecorationTaskRewardConfig::Max_value);
}

}
