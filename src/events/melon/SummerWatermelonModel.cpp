#include "events/melon/SummerWatermelonModel.h"

#include "config/merge/GameConfigManager.h"
#include "game/merge/model/BoardTools.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

const MelonConfig& SummerWatermelonModel::Config() const {
    static const MelonConfig none;
    const MelonConfig* row = Sheets().ConfigList.First();
    return row ? *row : none;
}

// The album of both lines begins afresh, too.
void SummerWatermelonModel::OnRunBegins(Record& record) {
    ClearAlbumAndBoards();
    record.isABTest = Edition().sellsPair();
    for (int level : Config().InitItems)
        if (const TableMergeItem* melon = GetMergeItemConfig(level)) record.unSetItems.Add(melon->id);
}

// What is not paid at the end.
void SummerWatermelonModel::FollowSheets() {
    Record& record = Storage();
    record.noRecycleItems.Clear();
    record.noRecycleItems.AddRange(Config().NoRecycleItems);
    record.mergeItems.Clear();
    for (const MelonFirstTimeRewardConfig& row : Sheets().FirstTimeRewardList) record.mergeItems.Add(row.Id);
}

bool SummerWatermelonModel::IsPaidAtEnd(const StorageWatermelonBase& record, int itemId) const {
    const auto& own = static_cast<const Record&>(record);
    return !IsOwnItem(itemId) && !own.mergeItems.Contains(itemId) && !own.noRecycleItems.Contains(itemId);
}

// --- Melons

bool SummerWatermelonModel::IsMelon(int itemId) const {
    const TableMergeItem* item = RowOf(itemId);
    return item && item->in_line == Config().LineId;
}

void SummerWatermelonModel::OnNewItem(const CellChange& change) {
    const TableMergeItem* item = RowOf(change.itemId);
    if (Edition().itemCame) Edition().itemCame->Post();
    CountOwed();
    if (!item || !IsRunning()) return;
    Record& record = Storage();
    MelonNews found{.itemId = item->id};
    if (IsMelon(item->id) && item->level > record.maxUnlockLevel) {
        found.newLevel = record.maxUnlockLevel = item->level;
        if (item->next_level < 1) GameBIManager::Instance().SendGameEvent(Edition().reports.lastGrown);
    }
    if (IsOwnItem(item->id)) found.prize = GetFirstTimeReward(*item);
    if (found.newLevel > 0 || found.prize) news.Raise(found);
}

ResList SummerWatermelonModel::FirstPrizesOf(const TableMergeItem& item) const {
    ResList prizes;
    for (const TableMergeItem* kind : Config::GameConfigManager::GetMergeInLineItems(item.in_line)) {
        const MelonFirstTimeRewardConfig* row = Sheets().FirstPrizeOf(*kind);
        if (!row || kind->level > item.level || Storage().claimedFirstRwards.ContainsKey(kind->id)) continue;
        for (const ResData& reward : ResData::FromLists(row->RewardId, row->RewardNum)) AddTo(prizes, reward);
    }
    return prizes;
}

std::optional<PaidPrize> SummerWatermelonModel::GetFirstTimeReward(const TableMergeItem& item) {
    const ResList prizes = FirstPrizesOf(item);
    for (const TableMergeItem* kind : Config::GameConfigManager::GetMergeInLineItems(item.in_line))
        if (kind->level <= item.level) Storage().claimedFirstRwards.TryAdd(kind->id, true);
    if (prizes.empty()) return {};
    return PayForNewKind(prizes);
}

bool SummerWatermelonModel::SwitchToBigBoard() {
    Record& record = Storage();
    if (record.isOpenBigBoard || !IsBigBoardUnlocked()) return false;
    record.isOpenBigBoard = true;
    record.unSetItems.AddRange(EventBoards::TakeAll(boards.smallBoard));
    CountOwed();
    return true;
}

}
