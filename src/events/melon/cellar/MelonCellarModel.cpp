#include "events/melon/cellar/MelonCellarModel.h"

#include <algorithm>
#include <string>

#include "config/merge/GameConfigManager.h"
#include "events/melon/MelonEvents.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeConfigManager.h"
#include "platform/core/Format.h"
#include "platform/core/Number.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

constexpr int RowsToClear = 6;

}

const CellarConfig& MelonCellarModel::Config() const {
    static const CellarConfig none;
    const CellarConfig* row = Sheets().ConfigList.First();
    return row ? *row : none;
}

void MelonCellarModel::OnRunBegins(Record& record) {
    EventBoards::Reset(cellar.board);
    for (const TableMergeItem* item : OwnItems()) record.mergeItems.Add(item->id);
    record.hoe = Config().Hoe;
    record.level = 1;
}

// New sheets may ask for fewer marbles than the player has used.
void MelonCellarModel::OnScheduled() {
    FetchOldAlbum(Storage());
    if (!IsRunning()) return;
    if (const ResList due = PassLevels(); !due.empty()) PaidPrize(due, {cellar.prizeWon}).ShowLater();
}

// A run that began before albums lay in the record has its finds among those of the whole game.
void MelonCellarModel::FetchOldAlbum(Record& record) const {
    if (!record.mergeItems.IsEmpty()) return;
    const MergeManager& merge = MergeManager::Instance();
    for (const TableMergeItem* item : OwnItems()) {
        record.mergeItems.Add(item->id);
        if (merge.IsUnLockMergeItem(item->id))
            record.claimedFirstRwards.Set(item->id, merge.IsItemGetGalleryAwards(item->id));
    }
}

std::vector<int> MelonCellarModel::AlbumLines() const {
    std::vector<int> lines;
    for (const CellarLineReward& row : Sheets().LineRewardList) lines.push_back(row.Id);
    return lines;
}

// Soil and marbles are of no use outside the cellar.
bool MelonCellarModel::IsOwed(int itemId) const {
    const TableMergeItem* item = RowOf(itemId);
    const Config::Ints& lines = Config().RecycleItems;
    return item && !MergeConfigManager::IsMine(item) && item->in_line != cellar.marbleLine &&
           (std::ranges::count(lines, CellarConfig::anyLine) > 0 || std::ranges::count(lines, int{item->in_line}) > 0);
}

// --- Hoes

int MelonCellarModel::GetHoe() const {
    return LastRecord().hoe + SavedHome().bag.Get(cellar.hoe);
}

void MelonCellarModel::AddHoe(int count) {
    auto& bag = SavedHome().bag;
    const double kept = double(bag.Get(cellar.hoe)) + (IsRunning() ? int{Storage().hoe} : 0);
    const int hoes = std::max(ToWhole(kept + count), 0);
    if (IsRunning()) Storage().hoe = hoes;
    bag.Set(cellar.hoe, IsRunning() ? 0 : hoes);
    EventEnum::SUMMER_WATERMELON_HOE_UPDATE.Post();
}

bool MelonCellarModel::SpendHoe() {
    if (GetHoe() < 1) return false;
    UserData::Instance().ConsumeRes(cellar.hoe, 1, {cellar.hoeUsed});
    return true;
}

void MelonCellarModel::TakeTokens(const ResData& tokens) {
    UserData::Instance().AddRes(tokens, {cellar.hoeWon});
}

// --- The board

// Row 0 is the lowest. Soil and crates in the six upper rows in sight hold the cellar up.
bool MelonCellarModel::IsCanMoveBoard() const {
    const StorageMergeBoard* board = MergeManager::GetStorageBoard(cellar.board);
    if (!IsRunning() || !board || RowsOpened() + RowsInSight >= board->height) return false;
    int end = (board->height - RowsOpened()) * board->width;
    for (int cell = end - RowsToClear * board->width; cell < end; ++cell) {
        const MergeItemPtr& item = board->items[static_cast<size_t>(cell)];
        if (item->id > 0 && (Is(item, MergeItemStatus::box) || IsType(RowOf(item), MergeItemType::Mine))) return false;
    }
    return true;
}

std::vector<CellItem> MelonCellarModel::MoveBoard(int rows) {
    return MergeManager::Instance().Scroll(cellar.board, rows);
}

void MelonCellarModel::OnScrolled(int rows) {
    Storage().mergeBoardOffect += rows;
    CountOwed();
    Report(cellar.opened, Depth());
}

// --- Marbles and prizes

int MelonCellarModel::GetMaxLevel() const {
    return IsRunning() ? std::max(static_cast<int>(Sheets().StageRewardList.Count()), 1) : 1;
}

const CellarStageReward* MelonCellarModel::GetCurrentLevelConfig() const {
    return IsRunning() ? Sheets().FindStage(GetLevel()) : nullptr;
}

const CellarStageReward* MelonCellarModel::GetNextLevelConfig() const {
    const CellarStageReward* stage = GetCurrentLevelConfig();
    return stage ? Sheets().FindStage(stage->Id + 1) : nullptr;
}

std::string MelonCellarModel::GetCurrentLevelProgressText() const {
    const CellarStageReward* stage = GetCurrentLevelConfig();
    return stage ? Format("{0}/{1}", GetExp(), int{stage->Exp}) : "0/0";
}

int64_t MelonCellarModel::GetExpToNextLevel() const {
    const CellarStageReward* next = GetNextLevelConfig();
    return next ? std::max<int64_t>(next->Exp - GetExp(), 0) : 0;
}

float MelonCellarModel::GetCurrentLevelProgress() const {
    const CellarStageReward* stage = GetCurrentLevelConfig();
    if (!stage) return 0;
    return stage->Exp > 0 ? std::clamp(static_cast<float>(GetExp()) / static_cast<float>(stage->Exp), 0.0f, 1.0f) : 1;
}

bool MelonCellarModel::IsStageRewardCompleted(int level) const {
    return Storage().claimedStageRewards.ContainsKey(level);
}

void MelonCellarModel::UseMergeItem(const TableMergeItem& marble, Vec3 position) {
    AddExp(marble.value, cellar.marble + marble.type - static_cast<int>(MergeItemType::GreenMine), position);
}

void MelonCellarModel::AddExp(int count, int icon, Vec3 position) {
    Storage().exp += count;
    MarbleNews spent{.icon = icon, .count = count, .from = position};
    if (ResList rewards = PassLevels(); !rewards.empty())
        spent.prize.emplace(rewards, ItemChangeReasonArgs(cellar.prizeWon));
    news.Raise(spent);
}

// The last level is paid once and then stays full, until other sheets add levels below it.
ResList MelonCellarModel::PassLevels() {
    Record& record = Storage();
    ResList rewards;
    while (const CellarStageReward* stage = GetCurrentLevelConfig()) {
        if (record.exp < stage->Exp) break;
        if (record.claimedStageRewards.TryAdd(stage->Id, true))
            for (const ResData& reward : ResData::FromLists(stage->RewardId, stage->RewardNum))
                rewards.push_back(reward);
        const CellarStageReward* next = GetNextLevelConfig();
        if (!next) break;
        record.exp -= stage->Exp;
        record.level = next->Id;
    }
    return rewards;
}

// --- The album

void MelonCellarModel::NoteFound(int itemId) {
    if (Storage().claimedFirstRwards.TryAdd(itemId, false))
        EventEnum::SUMMER_WATERMELON_ILLUSTRATED_UPDATE.Post(-1, nullptr);
}

void MelonCellarModel::OnNewItem(const CellChange& change) {
    if (RowOf(change.itemId)) Edition().itemCame->Post();
    if (!IsRunning() || IsFound(change.itemId) || !IsOwnItem(change.itemId) ||
        !MergeManager::Instance().IsOpen(change.cell, cellar.board))
        return;
    NoteFound(change.itemId);
    found.Raise(change.cell, change.itemId);
}

bool MelonCellarModel::IsIllustratedMergeLineUnlock(int line, bool countsUntapped) const {
    return std::ranges::all_of(Config::GameConfigManager::GetMergeInLineItems(line), [&](const TableMergeItem* item) {
        return IsFound(item->id) && (countsUntapped || IsAwardTaken(item->id));
    });
}

ResList MelonCellarModel::FinalReward() const {
    return ResData::FromLists(Config().CollectAllReward, Config().CollectAllRewardCount);
}

std::vector<MelonCellarModel::CollectionPrize> MelonCellarModel::CollectionDue(bool countsUntapped) const {
    const Record& record = LastRecord();
    std::vector<CollectionPrize> due;
    bool isWhole = !Sheets().LineRewardList.IsEmpty();
    for (const CellarLineReward& row : Sheets().LineRewardList) {
        const bool isComplete = IsIllustratedMergeLineUnlock(row.Id, countsUntapped);
        isWhole &= isComplete;
        if (isComplete && !record.mergeLineRwards.ContainsKey(row.Id))
            due.push_back({row.Id, ResData::FromLists(row.RewardId, row.RewardNum)});
    }
    if (isWhole && !record.isClaimFinalReward) due.push_back({0, FinalReward()});
    return due;
}

void MelonCellarModel::NotePaid(const CollectionPrize& prize) {
    Record& record = LastRecord();
    if (prize.line == 0)
        record.isClaimFinalReward = true;
    else
        record.mergeLineRwards.Set(prize.line, true);
}

std::vector<PaidPrize> MelonCellarModel::ClaimCollection() {
    std::vector<PaidPrize> prizes;
    if (!IsRunning()) return prizes;
    for (const CollectionPrize& prize : CollectionDue(/*countsUntapped=*/false)) {
        NotePaid(prize);
        ItemChangeReasonArgs reason = Edition().albumReason;
        reason.data1 = prize.line == 0 ? "3" : "2";
        if (!prize.rewards.empty()) prizes.emplace_back(prize.rewards, reason);
    }
    return prizes;
}

ResList MelonCellarModel::AwardsDue() const {
    ResList due = MelonEvent::AwardsDue();
    for (const CollectionPrize& prize : CollectionDue(/*countsUntapped=*/true))
        for (const ResData& reward : prize.rewards) AddTo(due, reward);
    return due;
}

void MelonCellarModel::NoteAwardsTaken() {
    for (const CollectionPrize& prize : CollectionDue(/*countsUntapped=*/true)) NotePaid(prize);
    MelonEvent::NoteAwardsTaken();
}

}
