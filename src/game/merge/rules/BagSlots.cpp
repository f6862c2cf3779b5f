#include "game/merge/rules/BagSlots.h"

#include <string>

#include "config/merge/GameConfigManager.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeEvent.h"
#include "game/merge/model/Shorthands.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Game.h"

namespace Game::BoardRules {

int BagCapacity(BagType bag) {
    return bag == BagType::Building ? Model().GetBuildingBagCapacity(Board) : Model().GetBagCapacity(Board);
}

const Config::TableBag* NextBagSlot(BagType bag) {
    auto slot = static_cast<size_t>(BagCapacity(bag));
    if (bag == BagType::Building) return Config::GameConfigManager::BagBuildingList.At(slot);
    return Config::GameConfigManager::BagList.At(slot);
}

bool BuyBagSlot(BagType bag) {
    const Config::TableBag* price = NextBagSlot(bag);
    if (!price || !UserData::Instance().CanAfford(price->CointType, price->CointCost)) return false;
    int capacity = BagCapacity(bag) + 1;
    UserData::Reason reason = Protocol::ITEM_CHANGE_REASON_BUY_BAG;
    reason.data1 = std::to_string(capacity);
    UserData::Instance().ConsumeRes(price->CointType, price->CointCost, reason);
    StorageMergeBoard& saved = *Model().GetStorageBoard(Board);
    (bag == BagType::Building ? saved.buildingBagCapacity : saved.bagCapacity) = capacity;
    return true;
}

Stowed PutIntoBag(int cell) {
    MergeItemPtr item = Model().GetBoardItem(cell, Board);
    const TableMergeItem* row = RowOf(item);
    if (!row || !MergeManager::IsOpen(item)) return Stowed::NoItem;
    if (MergeManager::IsSurpriseBox(row)) return Stowed::SurpriseBox;
    if (MergeManager::GetActiveCostType(row) == ActiveCostType::time_inactive &&
        Model().GetLeftActiveTime(cell, Board) > 0)
        return Stowed::StillOpening;
    if (Model().IsBagFull(Board)) return Stowed::BagFull;
    Model().PauseCd(cell, Board);
    Model().RemoveBoardItem(cell, item, Board, /*sendEvent=*/false);
    Model().AddBagItem(item, Board);
    // The cell tells of it only now, so that an order that wants the item never misses it.
    MergeEvent::MERGE_BOARD_REFRESH.Raise({Board, cell, -1, RefreshItemSource::remove, item->id});
    return Stowed::Stored;
}

}
