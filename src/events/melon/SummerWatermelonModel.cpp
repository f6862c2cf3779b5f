#include "events/melon/SummerWatermelonModel.h"

#include <algorithm>

#include "config/merge/GameConfigManager.h"
#include "events/core/entries/ActivityDynamicEntryManager.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/views/EventIcon.h"
#include "events/kit/views/EventNotice.h"
#include "events/melon/MelonEvents.h"
#include "framework/SceneFsm.h"
#include "game/economy/OrderValue.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/rules/Producing.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/core/Random.h"
#include "protocol/EventNames.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/GameBIManager.h"
#include "services/settings/SettingManager.h"
#include "ui/guide/GuideSubSystem.h"
#include "ui/windows/UIManager.h"

namespace Game {

using Config::GameConfigManager;

namespace {

MergeManager& Merge() {
    return MergeManager::Instance();
}

void Report(Protocol::GameEventType event, int data1, const std::string& data2 = "") {
    GameBIManager::Instance().SendGameEvent(event, std::to_string(data1), data2);
}

// Gems, energy and coins are paid as such, anything else as the item that it is.
ResData WorthOf(int itemId, int count) {
    const TableMergeItem* item = RowOf(itemId);
    if (IsType(item, MergeItemType::diamonds)) return {UserData::Diamond, item->value * count};
    if (IsType(item, MergeItemType::energy)) return {UserData::Energy, item->value * count};
    if (IsType(item, MergeItemType::decoCoin)) return {UserData::Coin, item->value * count};
    return {itemId, item ? count : 0};
}

}

SummerWatermelonModel::SummerWatermelonModel(const MelonEdition& edition)
    : EventModel(edition.event, edition.records),
      EventPacks(*this, {.product = edition.product,
                         .reason = Protocol::ITEM_CHANGE_REASON_MERGEACT_PACKAGE_SUCCESS,
                         .mergeEvent = Protocol::MERGE_CHANGE_REASON_SUMMER_TWO_GET}),
      edition(edition) {}

const MelonConfig& SummerWatermelonModel::Config() const {
    static const MelonConfig none;
    const MelonConfig* row = Sheets().ConfigList.First();
    return row ? *row : none;
}

void SummerWatermelonModel::OpenMainPopup() const {
    UIManager::Instance().OpenHomeWindow(edition.windows.main);
}

// --- A run

// The album of both lines begins afresh, too.
void SummerWatermelonModel::OnRunBegins(Record& record) {
    for (MergeBoardEnum board : {edition.smallBoard, edition.bigBoard}) EventBoards::Reset(board);
    for (const TableMergeItem* item : OwnItems()) Merge().RemoveUnLockMergeItem(item->id);
    record.isABTest = edition.sellsPair();
    for (int level : Config().InitItems)
        if (const TableMergeItem* melon = GetMergeItemConfig(level)) record.unSetItems.Add(melon->id);
    record.noRecycleItems.AddRange(Config().NoRecycleItems);
    for (const MelonFirstTimeRewardConfig& row : Sheets().FirstTimeRewardList) record.mergeItems.Add(row.Id);
}

void SummerWatermelonModel::OnScheduled() {
    farewell.Cancel();                            // a new run, or another player
    if (IsOpened()) Storage().isShowEnd = false;  // the run has been prolonged
}

// What the boards still hold is paid as soon as the run is over.
void SummerWatermelonModel::OnPhaseBegins(EventPhase phase) {
    if (phase == EventPhase::Closed) UpdateActivityState();
}

ResList SummerWatermelonModel::Settle(Record& record) {
    if (record.isShowEnd) return {};
    record.isShowEnd = true;
    auto owed = record.unCollectRewards.Copy();
    for (StorageList<int>* waiting : {&record.unSetRewards, &record.unSetItems}) {
        for (int id : *waiting) ++owed[id];
        waiting->Clear();
    }
    record.unCollectRewards.Clear();
    // The boards may already be those of the next run.
    if (ActivityId.empty() || &record == &Storage())
        for (MergeBoardEnum board : {edition.smallBoard, edition.bigBoard}) EventBoards::Reset(board);

    ResList worth = TakeFreeStep(record), rewards;
    for (const auto& [id, count] : owed)
        if (!record.mergeItems.Contains(id) && !record.noRecycleItems.Contains(id)) worth.push_back(WorthOf(id, count));
    for (const ResData& reward : worth) {
        auto same = std::ranges::find(rewards, reward.id, &ResData::id);
        if (same != rewards.end())
            same->count += reward.count;
        else if (reward.count > 0)
            rewards.push_back(reward);
    }
    if (rewards.empty() && record.isStart && !farewell.IsRunning())
        farewell = Every(this, "Farewell", 1, 1, [this] { SayFarewell(); });
    return rewards;
}

void SummerWatermelonModel::ShowSettled(const ResList& rewards) {
    UIManager::OpenAt<EventNotice>(edition.windows.end, {.rewards = rewards, .then = {}});
}

// --- Melons from orders

const TableMergeItem* SummerWatermelonModel::GetMergeItemConfig(int level) const {
    for (const TableMergeItem* item : GameConfigManager::GetMergeInLineItems(Config().LineId))
        if (item->level == level) return item;
    return nullptr;
}

bool SummerWatermelonModel::IsMelon(int itemId) const {
    const TableMergeItem* item = RowOf(itemId);
    return item && item->in_line == Config().LineId;
}

bool SummerWatermelonModel::IsOwnItem(int itemId) const {
    const TableMergeItem* item = RowOf(itemId);
    return item && (item->in_line == Config().LineId || item->in_line == Config().LineIdChild);
}

std::vector<const TableMergeItem*> SummerWatermelonModel::OwnItems() const {
    std::vector<const TableMergeItem*> items;
    for (int line : {int{Config().LineId}, int{Config().LineIdChild}})
        for (const TableMergeItem* item : GameConfigManager::GetMergeInLineItems(line)) items.push_back(item);
    return items;
}

ResData SummerWatermelonModel::GetOrderRewardCardId(const StorageOrderItem& order) const {
    if (!IsRunning()) return {};
    int difficulty = CommonUtils::GetTaskGetDifficulty(&order);
    for (const MelonOrderReward& row : Sheets().OrderRewardList) {
        if (row.SlotId != order.slot) continue;
        auto boundsBelow = std::ranges::lower_bound(row.OrderPriceMax, difficulty) - row.OrderPriceMax.begin();
        if (boundsBelow < 1) continue;
        auto band = static_cast<size_t>(boundsBelow - 1);
        return {row.RewardCardId[band], row.RewardCardNumber[band]};
    }
    return {};
}

void SummerWatermelonModel::TryProductWaterMellon(const ServedOrder& served) {
    if (!IsStart()) return;
    ResData melons = GetOrderRewardCardId(*served.order);
    for (int i = 0; i < melons.count; ++i) Storage().unSetItems.Add(melons.id);
    Report(Protocol::GAME_EVENT_SUMMER_TWO_GETMELON, melons.id);
    FlyMelons(served, melons);
}

void SummerWatermelonModel::FlyMelons(const ServedOrder& served, const ResData& melons) {
    constexpr int mostCopies = 8;
    constexpr float seconds = 0.8f, later = 0.1f, spread = 0.2f;
    Ref<EventIcon> icon =
        ActivityDynamicEntryManager::Instance().GetDynamicEntryBehaviour<EventIcon>(edition.board.key);
    if (!icon || !icon->GetNode().IsActive()) return;
    int copies = std::min(melons.count, mostCopies);
    auto stray = [&] { return spread * (2 * Random::Shared().Float(0, 1) - 1); };
    for (int i = 0; i < copies; ++i) {
        int share = i + 1 < copies ? 1 : melons.count - i;  // the last one stands for the rest
        float time = seconds + later * static_cast<float>(i);
        Vec3 from = served.BadgePosition(edition.orderBadge) + Vec3{stray(), stray(), 0};
        flying += share;
        FlyObjectManager::Instance().FlyObject(melons.id, from, icon->Child("Root/ItemIcon"),
                                               {.time = time, .showEffect = true, .destScale = 0.8f});
        After(this, time, [this, icon, share] {
            flying -= share;
            if (!icon) return;
            icon->UpdateUI();
            if (icon->GetNode().IsActive()) FlyObjectManager::Instance().PlayArrival(&icon->GetNode());
            ShakeManager::ShakeLight();
        });
    }
}

int SummerWatermelonModel::UnSetItemsCount() const {
    return std::max(Waiting().Count() - flying, 0);
}

// --- The boards

void SummerWatermelonModel::OnNewItem(const CellChange& change) {
    const TableMergeItem* item = RowOf(change.itemId);
    if (!item || !IsRunning()) return;
    Record& record = Storage();
    MelonNews found{.itemId = item->id};
    if (IsMelon(item->id) && item->level > record.maxUnlockLevel) {
        found.newLevel = record.maxUnlockLevel = item->level;
        if (item->next_level < 1) GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_SUMMER_TWO_PRIZE);
    }
    if (IsOwnItem(item->id)) found.prize = GetFirstTimeReward(*item);
    CountOwed();
    if (found.newLevel > 0 || found.prize) news.Raise(found);
}

std::optional<PaidPrize> SummerWatermelonModel::GetFirstTimeReward(const TableMergeItem& item) {
    if (!Storage().claimedFirstRwards.TryAdd(item.id, true)) return {};
    const MelonFirstTimeRewardConfig* row = Sheets().FirstTimeRewardList.Find(item.id);
    if (!row || row->RewardId.empty()) return {};
    ResList rewards = ResData::FromLists(row->RewardId, row->RewardNum);
    for (const ResData& reward : rewards)
        Report(Protocol::GAME_EVENT_SUMMER_TWO_GETITEM, reward.id, std::to_string(reward.count));
    GameBIManager::Instance().SendMergeEvent(rewards, Protocol::MERGE_CHANGE_REASON_SUMMER_TWO_GET);
    return PaidPrize(rewards, {Protocol::ITEM_CHANGE_REASON_SUMMER_TWO_GET});
}

// What a merge made lies beside it, or waits if there is no room.
void SummerWatermelonModel::PayMergeRewards(MergeBoardEnum board, int cell, const TableMergeItem& made) {
    if (!IsRunning() || !IsOwnItem(made.id)) return;
    Record& record = Storage();
    if (made.level > record.biMaxMergeItemLevel) {
        record.biMaxMergeItemLevel = made.level;
        Report(Protocol::GAME_EVENT_SUMMER_TWO_MERGEMELON, made.level);
    }
    const MelonMergeRewardConfig* row = Sheets().MergeRewardList.Find(made.id);
    if (!row) return;
    for (const ResData& reward : ResData::FromLists(row->RewardId, row->RewardNum))
        for (int i = 0; i < reward.count; ++i) {
            if (UserData::IsResource(reward.id))
                UserData::Instance().AddRes(reward.id, 1, {Protocol::ITEM_CHANGE_REASON_SUMMER_TWO_GET});
            else
                BoardRules::ProductOrQueue(board, cell, reward.id);
            Report(Protocol::GAME_EVENT_SUMMER_TWO_GETITEM, reward.id, "1");
            GameBIManager::Instance().SendMergeEvent(ResList{{reward.id, 1}},
                                                     Protocol::MERGE_CHANGE_REASON_SUMMER_TWO_GET);
        }
}

bool SummerWatermelonModel::SwitchToBigBoard() {
    Record& record = Storage();
    if (record.isOpenBigBoard || !IsBigBoardUnlocked()) return false;
    record.isOpenBigBoard = true;
    record.unSetItems.AddRange(EventBoards::TakeAll(edition.smallBoard));
    CountOwed();
    return true;
}

bool SummerWatermelonModel::CanDeleteItem(int itemId) const {
    return std::ranges::any_of(Sheets().DeleItemList, [&](const auto& row) { return row.ItemId == itemId; });
}

bool SummerWatermelonModel::DeleteItem(int cell, int itemId) {
    if (!CanDeleteItem(itemId) || !EventBoards::Discard(BoardInUse(), cell, itemId)) return false;
    CountOwed();
    return true;
}

// What lies on the boards besides melons is owed to the player if the run ends. It is counted anew after each change,
// so nothing can be counted twice. What waits in the basket is added at the end.
void SummerWatermelonModel::CountOwed() {
    if (!IsRunning()) return;
    StorageDictionary<int, int>& owed = Storage().unCollectRewards;
    OrderedMap<int, int> counts;
    for (MergeBoardEnum board : {edition.smallBoard, edition.bigBoard})
        for (const auto& [id, count] : EventBoards::Count(board))
            if (!IsMelon(id)) counts[id] += count;
    for (const auto& [id, count] : owed.Copy())
        if (!counts.Has(id)) owed.Remove(id);
    for (const auto& [id, count] : counts) owed.Set(id, count);
}

// --- The album

SummerWatermelonModel::Finds SummerWatermelonModel::GetIllustratedProgress() const {
    Finds finds;
    for (const TableMergeItem* item : OwnItems()) {
        bool isMade = Merge().IsUnLockMergeItem(item->id);
        ++finds.all;
        finds.made += isMade;
        finds.isAwardDue |= isMade && !Merge().IsItemGetGalleryAwards(item->id);
    }
    return finds;
}

ResData SummerWatermelonModel::GetUnlockMergeItemRewardNum(int itemId) const {
    const MelonFirstTimeRewardConfig* row = Sheets().FirstTimeRewardList.Find(itemId);
    return row ? ResData{row->UnlockRewardId, row->UnlockRewardNum} : ResData{};
}

bool SummerWatermelonModel::ClaimAlbumAward(int itemId) {
    ResData award = GetUnlockMergeItemRewardNum(itemId);
    if (!Merge().IsUnLockMergeItem(itemId) || Merge().IsItemGetGalleryAwards(itemId) || award.count < 1) return false;
    Merge().RecordItemGalleryAwards(itemId);
    UserData::Reason reason(Protocol::ITEM_CHANGE_REASON_SUMMER_TWO_GET);
    reason.data1 = std::to_string(itemId);
    UserData::Instance().AddRes(award.id, award.count, reason, {.isEvent = false});
    EventEnum::SUMMER_WATERMELON_ILLUSTRATED_UPDATE.Post(-1, nullptr);
    return true;
}

// --- Pop-ups

bool SummerWatermelonModel::CanShowStartView() {
    bool isAtHome = SceneFsm::Current() == StatusType::Home || SceneFsm::Current() == StatusType::BackHome;
    return IsRunning() && isAtHome && !GuideSubSystem::Instance().IsShowingGuide() &&
           PopUpOnce(Storage().isStart, edition.windows.start);
}

bool SummerWatermelonModel::CanShowUnCollectRewardsUI() {
    return ShowSettledNow() || SayFarewell();
}

// Nothing was left to pay, but the player hears that it is over.
bool SummerWatermelonModel::SayFarewell() {
    if (!farewell.IsRunning() || !MayOpenUnasked(edition.windows.end)) return false;
    farewell.Cancel();
    ShowSettled({});
    return true;
}

}
