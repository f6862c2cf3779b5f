#include "events/errands/parlour/ThemeDecorationConfigManager.h"

#include <algorithm>
#include <set>

#include "config/SheetRules.h"
#include "config/room/TableConfigManage.h"
#include "events/errands/parlour/ThemeDecorationModel.h"
#include "events/kit/packs/BadContents.h"

namespace Config {

// Nobody pays for what cannot be delivered. What is left out also leaves its shelf. Each thing is sold once, so it
// stays on the first shelf that names it.
bool ThemeDecorationConfigManager::DropBadRows() {
    using enum ThemeDecorationStoreItemType;
    Mend(StoreItemList, [](ThemeDecorationStoreItemConfig& thing) {
        return thing.Type == MergeItem && Game::PackRows::DropBadContents(thing.RewardId, thing.RewardNum);
    });
    const auto barn = TableConfigManage::GetTableRoomNode(Game::ThemeDecorationModel::ActivityRoomId);
    StoreItemList.Keep([&barn](const ThemeDecorationStoreItemConfig& thing) {
        if (thing.Price < 0 || thing.RewardId.empty()) return false;
        auto isItsPlace = [&thing](const TableRoomNode* node) { return node->id == thing.RewardId.front(); };
        return thing.Type == MergeItem || (thing.Type == BuildItem && std::ranges::any_of(barn, isItsPlace));
    });
    Mend(GlobalList, [](ThemeDecorationGlobalConfig& rules) {
        return Game::PackRows::DropBadContents(rules.ExtendBuyRewardId, rules.ExtendBuyRewardNum);
    });
    std::set<int> shelved;
    Mend(StoreLevelList, [this, &shelved](ThemeDecorationStoreLevelConfig& shelf) {
        auto cannotStay = [&](int id) { return !StoreItemList.Find(id) || !shelved.insert(id).second; };
        return std::erase_if(static_cast<Ints&>(shelf.StoreItemList), cannotStay) > 0;
    });
    KeepRising(TaskRewardList, &ThemeDecorationTaskRewardConfig::Max_value);
    return !GlobalList.IsEmpty() && StoreLevelList.Keep([](const auto& shelf) { return !shelf.StoreItemList.empty(); });
}

}
