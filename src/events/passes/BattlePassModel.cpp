#include "events/passes/BattlePassModel.h"

#include <algorithm>
#include <utility>

#include "config/global/GlobalConfigManager.h"
#include "events/kit/model/EndNews.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/data/Json.h"
#include "platform/time/Durations.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

constexpr int levelOfBuyBack = 6;  // below it, the golden side of an ended season is not worth its price

using SavedLevel = StorageBattlePassRewardConfig;

ResList PrizesOf(const SavedLevel& level, PassSide side) {
    return side == PassSide::Normal
               ? ResData::FromLists(level.normalRewardIds.Copy(), level.normalRewardCounts.Copy())
               : ResData::FromLists(level.purchaseRewardIds.Copy(), level.purchaseRewardCounts.Copy());
}

auto& IsTaken(auto& level, PassSide side) {
    return side == PassSide::Normal ? level.isNormalGet : level.isPurchaseGet;
}

bool CanTake(const StorageBattlePass& season, const SavedLevel& level, PassSide side, int morePoints = 0) {
    const auto& prizes = side == PassSide::Normal ? level.normalRewardIds : level.purchaseRewardIds;
    return season.activityScore + morePoints >= level.unlockScore && !IsTaken(level, side) && !prizes.IsEmpty() &&
           (side == PassSide::Normal || season.isPurchase);
}

std::shared_ptr<SavedLevel> Find(const StorageBattlePass& season, int levelId) {
    for (const auto& level : season.reward)
        if (level->id == levelId) return level;
    return nullptr;
}

void Replace(StorageList<int>& list, const Ints& next) {
    list.Clear();
    list.AddRange(next);
}

void Append(ResList& list, const ResList& more) {
    list.insert(list.end(), more.begin(), more.end());
}

void Report(Protocol::GameEventType event, const std::string& data1, const std::string& data2 = "") {
    GameBIManager::Instance().SendGameEvent(event, data1, data2);
}

}

BattlePassModel::BattlePassModel(const PassEdition& edition)
    : EventModel(edition.event, edition.records),
      EventPacks(*this, {.product = edition.product, .reason = edition.reason}),
      edition(edition) {}

const TableBattlePassConfig& BattlePassModel::BattlePassActiveConfig() const {
    static const TableBattlePassConfig none;
    const TableBattlePassConfig* row = Sheets().Configs.First();
    return row ? *row : none;
}

const StorageDictionary<std::string, StorageBattlePass>& BattlePassModel::Seasons() const {
    return SavedHome().*edition.records;
}

// --- The season

// The sheets may leave a gap between the ranges, or end below the highest players. They play in the nearest one. Those
// whose level belongs to two tracks play the first.
std::vector<const TableBattlePassReward*> BattlePassModel::LevelsFor(int playerLevel) const {
    const auto& levels = Sheets().Levels;
    auto distance = [playerLevel](const Level& level) {
        const Ints& range = level.levelRange;
        return range.size() < 2 ? 0 : std::max({range[0] - playerLevel, playerLevel - range[1], 0});
    };
    const auto mine = levels.Where([&](const Level& level) { return distance(level) == 0; });
    auto points = [](const Level* level) { return int{level->exchangeItemNum}; };
    const bool isOneTrack = std::ranges::adjacent_find(mine, std::ranges::greater_equal(), points) == mine.end();
    if (isOneTrack && !mine.empty()) return mine;
    const Level* nearest = std::ranges::min_element(levels, {}, distance);
    return levels.Where([&](const Level& level) { return level.levelRange == nearest->levelRange; });
}

// The player's level when the season began. A saved season may lack it: then the levels that it has copied tell the
// range.
int BattlePassModel::StartLevel() const {
    const Record& record = Storage();
    if (record.startLevel > 0) return record.startLevel;
    const int now = ExperenceModel::Instance().GetLevel();
    for (const auto& saved : record.reward)
        if (const Level* level = Sheets().Levels.Find(saved->id); level && level->levelRange.size() > 1)
            return std::max(level->levelRange[0], std::min(now, level->levelRange[1]));
    return now;
}

void BattlePassModel::OnSheets() {
    track = LevelsFor(StartLevel());
    tasks.FollowSheets();
}

// The season keeps a copy of its levels and boxes. So it can still be settled when the next one has brought sheets of
// its own. New ones may move the ranges of players, or number the levels in another way than the built-in sheets
// did. On a track that has none of the old levels, each takes the place of the old one there, so that nothing is paid
// twice.
void BattlePassModel::FollowSheets() {
    Record& record = Storage();
    const TableBattlePassConfig& config = BattlePassActiveConfig();
    if (!edition.isEarly) record.startLevel = StartLevel();
    std::vector<std::shared_ptr<SavedLevel>> levels;
    const bool isSameTrack =
        std::ranges::any_of(track, [&](const Level* level) { return Find(record, level->id) != nullptr; });
    for (const Level* level : track) {
        auto saved = Find(record, level->id);
        if (!isSameTrack && levels.size() < record.reward.Count()) saved = record.reward[levels.size()];
        if (!saved) saved = std::make_shared<SavedLevel>();
        saved->id = level->id;
        saved->unlockScore = level->exchangeItemNum;
        if (!saved->isNormalGet) {
            Replace(saved->normalRewardIds, level->normalRewardId);
            Replace(saved->normalRewardCounts, level->normalRewardNum);
        }
        if (!saved->isPurchaseGet) {
            Replace(saved->purchaseRewardIds, level->keyRewardId);
            Replace(saved->purchaseRewardCounts, level->keyRewardNum);
        }
        levels.push_back(std::move(saved));
    }
    record.reward.Clear();
    record.reward.AddRange(levels);
    record.loopRewardConfigToJson = WriteJson<std::vector<TableBattlePassLoopRewardConfig>>(Sheets().LoopRewards);
    record.loopRewardScore = config.loopRewardScore;
    Replace(record.loopRewardList, config.loopRewardList);
    if (!edition.hasFace) record.shopId = config.shopItemId;
    tasks.FollowSheets();
}

void BattlePassModel::OnScheduled() {
    Record& record = Storage();
    record.manualEnd = ManualEnd;
    if (!IsLocalActivityEnd(record)) record.isGetAllReward = false;  // it may have been prolonged
    tasks.InitTask();
    tasks.FinishReached();
}

// --- Points and levels

void BattlePassModel::AddScore(int score) {
    if (IsRunning()) Storage().activityScore += score;
}

int BattlePassModel::WithBonus(const Record& season, int score) {
    return score + static_cast<int>(static_cast<float>(season.scoreMultiple) / 100 * static_cast<float>(score));
}

int BattlePassModel::MultipleScore(int score) const {
    return IsRunning() ? WithBonus(Storage(), score) : score;
}

int BattlePassModel::GetActivityLevel(const Record& season) {
    int reached = 0;
    for (const auto& level : season.reward) {
        if (season.activityScore < level->unlockScore) break;
        ++reached;
    }
    return reached;
}

const TableBattlePassReward* BattlePassModel::GetRewardConfig(int score) const {
    auto level = std::ranges::find_if(track, [score](const Level* row) { return row->exchangeItemNum > score; });
    return level == track.end() ? nullptr : *level;
}

const TableBattlePassReward* BattlePassModel::GetNowRewardConfig() const {
    const Level* level = GetRewardConfig(CurScoreRatio());
    return level || track.empty() ? level : track.back();
}

const TableBattlePassReward* BattlePassModel::GetCurrentRewardConfig(int score) const {
    auto level = std::ranges::find_if(track, [score](const Level* row) { return row->exchangeItemNum >= score; });
    return level == track.end() ? nullptr : *level;
}

const TableBattlePassReward* BattlePassModel::GetNextRewardConfig(int score) const {
    auto level = std::ranges::find(track, GetRewardConfig(score > 0 ? score : CurScoreRatio()));
    return std::distance(level, track.end()) > 1 ? *std::next(level) : nullptr;
}

const TableBattlePassReward* BattlePassModel::GetFrontRewardConfig(int score) const {
    auto level = std::ranges::find(track, GetRewardConfig(score >= 0 ? score : CurScoreRatio()));
    return level == track.end() || level == track.begin() ? nullptr : *std::prev(level);
}

// --- Prizes

bool BattlePassModel::IsReached(int levelId) const {
    auto level = Find(Storage(), levelId);
    return level && Storage().activityScore >= level->unlockScore;
}

bool BattlePassModel::IsGetReward(int levelId, PassSide side) const {
    auto level = Find(Storage(), levelId);
    return level && IsTaken(*level, side);
}

bool BattlePassModel::CanGetReward(int levelId, PassSide side) const {
    auto level = Find(Storage(), levelId);
    return level && CanTake(Storage(), *level, side);
}

bool BattlePassModel::GetReward(int levelId, PassSide side, Callback<> landed) {
    if (!CanGetReward(levelId, side)) return false;
    const SavedLevel& level = *Find(Storage(), levelId);
    const bool isFree = side == PassSide::Normal;
    const ResList rewards = PrizesOf(level, side);
    IsTaken(*Find(Storage(), levelId), side) = true;
    Report(Protocol::GAME_EVENT_BP_REWARD, isFree ? "1" : "2", std::to_string(levelId));
    GameBIManager::Instance().SendMergeEvent(
        rewards, isFree ? Protocol::MERGE_CHANGE_REASON_BP1 : Protocol::MERGE_CHANGE_REASON_BP2);
    ItemChangeReasonArgs reason{isFree ? Protocol::ITEM_CHANGE_REASON_BP1 : Protocol::ITEM_CHANGE_REASON_BP2};
    reason.data1 = std::to_string(levelId);
    for (const ResData& reward : rewards) reason.data2 += (reason.data2.empty() ? "" : ",") + std::to_string(reward.id);
    CommonRewardManager::Instance().PopCommonReward(rewards, isFree ? Grant::Now : Grant::Bought, reason,
                                                    std::move(landed));
    return true;
}

int BattlePassModel::CanGetRewardCount() const {
    const Record& season = Storage();
    int waiting = CountLoopRewards(season);
    for (const auto& level : season.reward)
        waiting += CanTake(season, *level, PassSide::Normal) + CanTake(season, *level, PassSide::Golden);
    return waiting;
}

ResList BattlePassModel::GetTakenPrizes(const Record& season) {
    ResList taken;
    for (const auto& level : season.reward)
        for (PassSide side : {PassSide::Normal, PassSide::Golden})
            if (IsTaken(*level, side)) Append(taken, PrizesOf(*level, side));
    return taken;
}

// --- Boxes beyond the last level

namespace {

int ScoreOfLoop(const StorageBattlePass& season, int boxes) {
    if (season.reward.IsEmpty()) return 0;
    return ToWhole(season.reward[season.reward.Count() - 1]->unlockScore + double(boxes) * season.loopRewardScore);
}

}

int BattlePassModel::GetFrontLoopRewardScore() const {
    return ScoreOfLoop(Storage(), Storage().loopRewardCollectTimes);
}

int BattlePassModel::GetNextLoopRewardScore() const {
    return ScoreOfLoop(Storage(), Storage().loopRewardCollectTimes + 1);
}

// What the boxes hold, in turn. The season may list some that it has no row for; they are passed over.
const std::vector<ResList>& BattlePassModel::BoxesOf(const Record& season) const {
    std::vector<int> order = season.loopRewardList.Copy();
    if (boxes.rows == season.loopRewardConfigToJson.Get() && boxes.order == order) return boxes.contents;
    boxes = {season.loopRewardConfigToJson, std::move(order), {}};
    std::vector<TableBattlePassLoopRewardConfig> rows;
    if (!ReadJson(boxes.rows, rows)) return boxes.contents;
    for (int id : boxes.order) {
        auto row = std::ranges::find_if(rows, [id](const auto& each) { return each.id == id; });
        if (row == rows.end()) continue;
        ResList contents = ResData::FromLists(row->rewardId, row->rewardNum);
        if (!contents.empty()) boxes.contents.push_back(std::move(contents));
    }
    return boxes.contents;
}

// However many boxes there are, each kind is in the list once.
ResList BattlePassModel::NextBoxes(const Record& season, int count) const {
    const std::vector<ResList>& all = BoxesOf(season);
    const int kinds = static_cast<int>(all.size());
    ResList prizes;
    for (int i = 0; i < std::min(count, kinds); ++i) {
        const int ofThisKind = (count - i - 1) / kinds + 1;
        for (ResData prize : all[static_cast<size_t>(season.loopRewardCollectTimes + i) % all.size()]) {
            prize.count = ToWhole(double(prize.count) * ofThisKind);
            prizes.push_back(prize);
        }
    }
    return prizes;
}

bool BattlePassModel::HasLoopRewards(const Record& season) const {
    return !season.reward.IsEmpty() && season.loopRewardScore > 0 && !BoxesOf(season).empty();
}

// How many the points are good for.
int BattlePassModel::CountBoxes(const Record& season, int morePoints) const {
    const int beyond = season.activityScore - ScoreOfLoop(season, season.loopRewardCollectTimes) + morePoints;
    return HasLoopRewards(season) ? std::max(0, beyond / season.loopRewardScore) : 0;
}

int BattlePassModel::CountLoopRewards(const Record& season, int morePoints) const {
    return season.isPurchase ? CountBoxes(season, morePoints) : 0;
}

bool BattlePassModel::CollectLoopReward() {
    Record& season = Storage();
    if (CountLoopRewards(season) == 0) return false;
    const ResList rewards = GetCurLoopRewards();
    ++season.loopRewardCollectTimes;
    GameBIManager::Instance().SendMergeEvent(rewards, edition.mergeEvent);
    Report(Protocol::GAME_EVENT_BP_REWARD_FINAL_BOX, std::to_string(season.loopRewardCollectTimes));
    ItemChangeReasonArgs reason{edition.reason};
    reason.data1 = "BP循环奖励";
    CommonRewardManager::Instance().PopCommonReward(rewards, Grant::Bought, reason);
    edition.bus.collectLoop.Post(edition.number);
    return true;
}

// --- The end

bool BattlePassModel::IsLocalActivityEnd(const Record& season) {
    return season.manualEnd || Now() >= season.endTime;
}

// Another run that takes its place ends a season, too.
bool BattlePassModel::IsOver(const Record& season) const {
    return IsLocalActivityEnd(season) || (!ActivityId.empty() && &season != &Storage());
}

// Whoever has neither met a season nor won anything in it hears nothing of its end. Tasks count from its first minute,
// also on the board, where it does not introduce itself.
bool BattlePassModel::IsSeen(const Record& season) const {
    if (season.isShowStart || season.isPurchase || season.activityScore > 0) return true;
    const int earned = edition.hasFace ? tasks.Waiting(*season.battlePassTask) : 0;
    return earned > 0 && !GetDuePrizes(season, PassSide::Normal, earned).empty();
}

// Every prize of a side that is open to the player. The boxes belong to the golden one.
ResList BattlePassModel::GetDuePrizes(const Record& season, PassSide side, int morePoints) const {
    ResList prizes;
    for (const auto& level : season.reward)
        if (CanTake(season, *level, side, morePoints)) Append(prizes, PrizesOf(*level, side));
    if (side == PassSide::Golden) Append(prizes, NextBoxes(season, CountLoopRewards(season, morePoints)));
    return prizes;
}

ResList BattlePassModel::GetPrizesAtEnd() const {
    const Record& season = Storage();
    if (!IsSeen(season)) return {};
    const int points = WithBonus(season, tasks.Waiting(*season.battlePassTask));
    ResList prizes = GetDuePrizes(season, PassSide::Golden, points);
    std::erase_if(prizes, LaterUse::IsRefused);
    Append(prizes, GetDuePrizes(season, PassSide::Normal, points));
    return prizes;
}

ResList BattlePassModel::TakeAll(Record& season, PassSide side) const {
    ResList prizes = GetDuePrizes(season, side);
    if (side == PassSide::Golden) season.loopRewardCollectTimes += CountLoopRewards(season);
    for (const auto& level : season.reward)
        if (CanTake(season, *level, side)) IsTaken(*level, side) = true;
    return prizes;
}

ResList BattlePassModel::Settle(Record& record) {
    if (!IsSeen(record)) {
        record.isGetAllReward = true;
        return {};
    }
    StorageBattlePassTask& waiting = *record.battlePassTask;
    if (!waiting.completeDatas.IsEmpty()) {
        record.activityScore += WithBonus(record, tasks.Waiting(waiting));
        BattlePassTaskModel::MarkCollected(waiting);
    }
    if (!edition.hasFace || IsLongOver(record)) record.isGetAllReward = true;
    ResList rewards = TakeAll(record, PassSide::Normal), golden = TakeAll(record, PassSide::Golden);
    ResList shown = WhatArrives(rewards);
    Append(shown, golden);
    if (shown.empty()) return {};
    GameBIManager::Instance().SendMergeEvent(shown, Protocol::MERGE_CHANGE_REASON_BP_END);
    for (const auto& [key, season] : Seasons())
        if (season.get() == &record && !IsLongOver(record)) settled->push_back({season, shown});
    PaySettled(golden, /*isPaidFor=*/true, record.endTime);
    return rewards;
}

// It is asked when the season is about to leave the save. A payment can take days, and brings the golden side of the
// season in which the player went to pay.
bool BattlePassModel::IsStillNeeded(const Record& record) const {
    constexpr int64_t patience = 60 * DayMs;
    if (!record.isGetAllReward || IsPaymentDue()) return true;
    for (const auto& [key, season] : Seasons()) {
        if (season.get() != &record) continue;
        if (Now() < record.endTime + patience && IsPaymentExpected(key, record)) return true;
        Log::Info("-----------{0} 活动到期且领取所有奖励 删除 {1}", edition.number == 2 ? "bp2" : "bp1", key);
    }
    return false;
}

void BattlePassModel::ShowSettled(const ResList& paid) {
    if (settled->empty()) return TimedEvent::ShowSettled(paid);  // before the program ended
    if (std::ranges::any_of(endWindows, [](const auto& tell) { return tell(); })) return;
    ResList rewards;
    for (const Settled& each : *settled) Append(rewards, each.prizes);
    settled->clear();
    TimedEvent::ShowSettled(AddUp(rewards));
}

BattlePassModel::Season BattlePassModel::GetRewardData() {
    if (!edition.hasFace || !IsEndCertain()) return nullptr;
    UpdateActivityState();
    for (const auto& [key, season] : Seasons())
        if (!season->isGetAllReward && IsOver(*season) && IsSeen(*season)) return season;
    return nullptr;
}

// The server may have prolonged the season behind the window. Then its end is still to come.
BattlePassModel::AfterEnd BattlePassModel::ConfirmEnd(const Season& season) {
    const bool isOver = IsOver(*season);
    Report(Protocol::GAME_EVENT_BP_END, std::to_string(season->activityScore));
    season->isShowEnd = isOver;
    // Whoever has paid for the golden side already must not be asked to buy it back while the payment is verified.
    const bool isGolden = season->isPurchase || IsPaymentDue();
    const bool isOffered = isOver && !isGolden && GetActivityLevel(*season) >= levelOfBuyBack;
    if (isOffered && Config::GlobalConfigManager::GetTableShopByID(GetBuyBackShopId()))
        return AfterEnd::OfferGoldenSide;
    season->isGetAllReward = isOver;
    return GetSettledPrizes(season).empty() ? AfterEnd::Nothing : AfterEnd::ShowPrizes;
}

void BattlePassModel::DeclineBuyBack(const Season& season) {
    season->isGetAllReward = IsOver(*season);
}

ResList BattlePassModel::GetSettledPrizes(const Season& season) const {
    ResList prizes;
    for (const Settled& each : *settled)
        if (each.season == season) Append(prizes, each.prizes);
    return AddUp(prizes);
}

void BattlePassModel::NoteSettledPrizesSeen(const Season& season) {
    std::erase_if(*settled, [&](const Settled& each) { return each.season == season; });
    if (settled->empty()) EndNews::TakePrizes(Info().key);
}

void BattlePassModel::ShowSettledPrizes(const Season& season) {
    const ResList prizes = GetSettledPrizes(season);
    NoteSettledPrizesSeen(season);
    if (!prizes.empty())
        CommonRewardManager::Instance().PopCommonReward(prizes, Grant::Arrived, {Protocol::ITEM_CHANGE_REASON_BP1});
}

ResList BattlePassModel::GetGoldenPrizes(const Season& season) {
    ResList prizes;
    for (const auto& level : season->reward)
        if (season->activityScore >= level->unlockScore && !level->isPurchaseGet)
            Append(prizes, PrizesOf(*level, PassSide::Golden));
    return prizes;
}

bool BattlePassModel::IsInBuyExtraDay() const {
    const TableBattlePassConfig& config = BattlePassActiveConfig();
    const int64_t left = static_cast<int64_t>(EndTime) - Now() - config.extraDays * DayMs;
    return left > 0 && left < config.extraShowDays * DayMs;
}

void BattlePassModel::ClearActivityData() {
    settled->clear();
    (SavedHome().*edition.records).Clear();
}

}
