#include "events/hunts/pond/FishPondCleanupModel.h"

#include <algorithm>
#include <numeric>
#include <string>

#include "common/events/EventEnum.h"
#include "events/kit/model/EventPopUps.h"
#include "framework/DebugSwitches.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/model/MergeManager.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

constexpr int Done = 1;

const FishPondCleanupConfigManager& Sheets() {
    return FishPondCleanupConfigManager::Instance();
}

void Add(ResList& all, const Config::Ints& ids, const Config::Ints& counts) {
    for (const ResData& reward : ResData::FromLists(ids, counts)) all.push_back(reward);
}

bool HasEverything() {
    return DebugSwitches::Instance().isHaveAll && ConfigurationController::Instance().IsDebug();
}

}

FishPondCleanupModel::FishPondCleanupModel()
    : EventModel({.key = "pond_tidy",
                  .type = "OPS_EVENT_TYPE_FISHPOND_CLEANUP",
                  .unlock = FuncUnlockType::FishPondCleanup,
                  .loadSheets = LoadSheets<FishPondCleanupConfigManager>},
                 &StorageHome::fishPondCleanup) {}

// --- The run

void FishPondCleanupModel::StartActivity() {
    if (!IsRunning() || HasStarted()) return;
    Storage().isShowStart = true;
    FollowSheets();
}

int FishPondCleanupModel::CountPonds() const {
    return std::min(static_cast<int>(Storage().boards.Count()), Sheets().CountPonds());
}

// What is tidy stays so, also in a pond that the sheets have lost: it may come back. The rest asks for what they say.
void FishPondCleanupModel::FollowSheets() {
    if (!HasStarted()) return;
    auto& boards = Storage().boards;
    while (static_cast<int>(boards.Count()) < Sheets().CountPonds())
        boards.Add(std::make_shared<StorageFishPondCleanupBoard>());
    for (int level = 0; level < CountPonds(); ++level) {
        StorageFishPondCleanupBoard& board = *boards[static_cast<size_t>(level)];
        const bool isFree = Sheets().PondAt(level)->Price() == 0;
        if (isFree || !board.isReveal) board.isStart = isFree;
        for (int cell = 0; cell < PondLines::Cells; ++cell) {
            if (board.items.Count() == static_cast<size_t>(cell))
                board.items.Add(std::make_shared<StorageFishPondCleanupBoardItem>());
            StorageFishPondCleanupBoardItem& item = *board.items[static_cast<size_t>(cell)];
            if (item.state != Done) item.id = Sheets().CellAt(level, cell)->ItemId;
        }
    }
}

bool FishPondCleanupModel::IsActivityFinish() const {
    return GetCleanupLevel() > 0 && GetCleanupLevel() >= CountPonds();
}

// The run may have been prolonged.
void FishPondCleanupModel::OnScheduled() {
    if (HasTimeLeft() && !IsActivityFinish()) Storage().isActivityEnd = false;
}

// --- The pond in play

const StorageFishPondCleanupBoard* FishPondCleanupModel::GetBoard() const {
    int level = std::min(GetCleanupLevel(), CountPonds() - 1);
    return level < 0 ? nullptr : Storage().boards[static_cast<size_t>(level)].get();
}

const FishPondCleanupConfig* FishPondCleanupModel::Pond() const {
    return Sheets().PondAt(std::min(GetCleanupLevel(), CountPonds() - 1));
}

int FishPondCleanupModel::CountTidy() const {
    int tidy = 0;
    for (int cell = 0; cell < PondLines::Cells; ++cell) tidy += IsTidy(cell) ? 1 : 0;
    return tidy;
}

int FishPondCleanupModel::GetRevealNum() const {
    int tidy = 0;
    for (const auto& pond : Storage().boards)
        for (const auto& cell : pond->items) tidy += cell->state == Done ? 1 : 0;
    return tidy;
}

void FishPondCleanupModel::RevealBoard() {
    if (!CanPlay() || GetBoard()->isReveal) return;
    Storage().boards[static_cast<size_t>(GetCleanupLevel())]->isReveal = true;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FISHBOND_CLEAN_TAP_RECEAL,
                                            std::to_string(GetCleanupLevel()));
}

bool FishPondCleanupModel::UnlockLevel() {
    if (!CanPlay() || GetBoard()->isStart) return true;
    int price = Pond() ? Pond()->Price() : 0;
    if (!UserData::Instance().CanAfford(UserData::Diamond, price)) return false;
    if (price > 0)
        UserData::Instance().ConsumeRes(UserData::Diamond, price,
                                        {Protocol::ITEM_CHANGE_REASON_FISHBOND_CLEAN_CONSUME});
    Storage().boards[static_cast<size_t>(GetCleanupLevel())]->isStart = true;
    return true;
}

// --- Cells

bool FishPondCleanupModel::IsTidy(int cell) const {
    const StorageFishPondCleanupBoard* board = GetBoard();
    return board && board->items[static_cast<size_t>(cell)]->state == Done;
}

bool FishPondCleanupModel::IsOpen(int cell) const {
    return CanPlay() && GetBoard()->isReveal && GetBoard()->isStart && !IsTidy(cell);
}

int FishPondCleanupModel::ItemOf(int cell) const {
    return GetBoard()->items[static_cast<size_t>(cell)]->id;
}

bool FishPondCleanupModel::IsHave(int itemId) const {
    return HasEverything() || MergeManager::Instance().GetMergeItemCounts(MergeBoardEnum::Main).Get(itemId) > 0;
}

bool FishPondCleanupModel::IsTaskNeedItem(int itemId) const {
    if (!CanPlay()) return false;
    for (int cell = 0; cell < PondLines::Cells; ++cell)
        if (!IsTidy(cell) && ItemOf(cell) == itemId) return true;
    return false;
}

bool FishPondCleanupModel::IsCanGet() const {
    if (!CanPlay()) return false;
    for (int cell = 0; cell < PondLines::Cells; ++cell)
        if (!IsTidy(cell) && IsHave(ItemOf(cell))) return true;
    return false;
}

int FishPondCleanupModel::GetFishTokenCount(int cell) const {
    const FishPondCleanupBoard* row = Sheets().CellAt(GetCleanupLevel(), cell);
    return row ? int{row->Fishpondtoken} : 0;
}

bool FishPondCleanupModel::CanPayWithLilies(int cell) const {
    const int price = GetFishTokenCount(cell);
    return price > 0 && UserData::Instance().CanAfford(UserData::Fishpond_token, price);
}

ResData FishPondCleanupModel::PriceOf(int cell, bool isUseToken) const {
    return isUseToken ? ResData{UserData::Fishpond_token, GetFishTokenCount(cell)} : ResData{ItemOf(cell), 1};
}

std::vector<PondLines::Line> FishPondCleanupModel::CompletedBy(int cell) const {
    std::vector<PondLines::Line> lines = PondLines::Through(cell);
    std::erase_if(lines, [&](const PondLines::Line& line) {
        return !std::ranges::all_of(line.cells, [&](int other) { return other == cell || IsTidy(other); });
    });
    return lines;
}

bool FishPondCleanupModel::CompletesPond(int cell) const {
    return CountTidy() + (IsTidy(cell) ? 0 : 1) == PondLines::Cells;
}

ResList FishPondCleanupModel::GetTurnInReward(int cell) const {
    ResList rewards;
    if (const FishPondCleanupBoard* row = Sheets().CellAt(GetCleanupLevel(), cell))
        Add(rewards, row->UnlockReward, row->UnlockRewardCount);
    const FishPondCleanupConfig* pond = Pond();
    if (!pond) return rewards;
    for (const PondLines::Line& line : CompletedBy(cell)) {
        if (line.kind == PondLines::Kind::Column || line.kind == PondLines::Kind::Row)
            Add(rewards, pond->RowReward, pond->RowRewardCount);
        else
            Add(rewards, pond->DiagonalsReward, pond->DiagonalsRewardCount);
        if (line.kind != PondLines::Kind::RisingDiagonal)
            GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FISHBOND_CLEAN_BINGGO,
                                                    std::to_string(GetCleanupLevel() + 1),
                                                    std::to_string(static_cast<int>(line.kind) + 1));
    }
    if (CompletesPond(cell)) Add(rewards, pond->FullReward, pond->FullRewardCount);
    return rewards;
}

std::vector<std::vector<int>> FishPondCleanupModel::GetLine(int cell) const {
    if (CompletesPond(cell)) {
        std::vector<int> all(PondLines::Cells);
        std::iota(all.begin(), all.end(), 0);
        return {all};
    }
    std::vector<std::vector<int>> lines;
    for (PondLines::Line& line : CompletedBy(cell)) lines.push_back(std::move(line.cells));
    return lines;
}

std::optional<PondTurnIn> FishPondCleanupModel::TurnIn(int cell, bool isUseToken) {
    if (!IsOpen(cell)) return {};
    GameBIManager& analytics = GameBIManager::Instance();
    const int item = ItemOf(cell), tokens = GetFishTokenCount(cell);
    if (isUseToken) {
        if (!CanPayWithLilies(cell)) return {};
        UserData::Instance().ConsumeRes(UserData::Fishpond_token, tokens,
                                        {Protocol::ITEM_CHANGE_REASON_FISHBOND_CLEAN_CONSUME});
    } else {
        MergeManager::ItemCounts price;
        price.Add(item, 1);
        bool isTaken = IsHave(item) && MergeManager::Instance().ConsumeRequirement(price, MergeBoardEnum::Main, true);
        if (!isTaken && !HasEverything()) return {};
        analytics.SendMergeEvent({.MergeEventType = Protocol::MERGE_CHANGE_REASON_FISHBOND_CLEANUP_CONSUME,
                                  .itemAId = item,
                                  .ItemALevel = MergeConfigManager::GetItemLevel(item),
                                  .isChange = true});
        EventEnum::ORDER_REFRESH.Post(MergeBoardEnum::Main);
    }

    StorageFishPondCleanup& record = Storage();
    const std::string level = std::to_string(record.level + 1);
    analytics.SendGameEvent(Protocol::GAME_EVENT_FISHBOND_CLEAN_SUBMIT, level, std::to_string(item));
    GetBoard()->items[static_cast<size_t>(cell)]->state = Done;
    const ResList rewards = GetTurnInReward(cell);
    PondTurnIn result{.lines = GetLine(cell), .prizes = {}, .isPondTidy = CompletesPond(cell)};
    for (const ResData& reward : rewards)
        result.prizes.emplace_back(ResList{reward},
                                   ItemChangeReasonArgs{Protocol::ITEM_CHANGE_REASON_GARAGE_CLEAN_GET});
    analytics.SendMergeEvent(rewards, Protocol::MERGE_CHANGE_REASON_FISHBOND_CLEANUP_GET);
    if (result.isPondTidy) {
        analytics.SendGameEvent(Protocol::GAME_EVENT_FISHBOND_CLEAN_REWARD, level);
        ++record.level;
        if (IsActivityFinish()) TellEnd();
    }
    StorageManager::Instance().SaveToLocal();  // a kill must not ask for the item again
    return result;
}

// --- Windows

void FishPondCleanupModel::OpenMainPopup() const {
    UIManager::Instance().OpenHomeWindow(HasStarted() ? UINameConst::UIFishPondCleanupMain
                                                      : UINameConst::UIPopupFishPondCleanupStart);
}

bool FishPondCleanupModel::CanShowUI() const {
    return IsRunning() && !HasStarted() && PopUpDaily("FishPondCleanupStart", UINameConst::UIPopupFishPondCleanupStart);
}

bool FishPondCleanupModel::SayGoodbye() {
    return GetRevealNum() > 0 && (HasEnded() || IsActivityFinish()) &&
           PopUpOnce(Storage().isActivityEnd, UINameConst::UIPopupFishPondCleanupEnd);
}

void FishPondCleanupModel::BuyCleanupPack() {
    ++Storage().packBuyCount;
    EventEnum::FishPond_CLEANUP_PURCHASE_REFRESH.Post();
}

}
