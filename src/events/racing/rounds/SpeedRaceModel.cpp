#include "events/racing/rounds/SpeedRaceModel.h"

#include <algorithm>
#include <string>

#include "events/kit/model/EventPopUps.h"
#include "events/racing/rounds/SpeedRaceEnding.h"
#include "events/racing/rounds/views/SpeedRaceWindow.h"
#include "events/racing/rounds/views/UIPopupSpeedRaceWinningController.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

SpeedRaceModel::SpeedRaceModel(const SpeedRaceEdition& edition)
    : RaceModel(edition.info, edition.records), edition(edition), leaderBoard(*this, edition.leaderBoard) {}

// --- The run

void SpeedRaceModel::OnScheduled() {
    if (Record& record = Storage(); record.groupId < 1) {
        record.groupId = PlayerGroup();
        record.leaderBoardGroupId = GroupOfLevel(Sheets().LeaderBoardGroupList, ExperenceModel::Instance().GetLevel());
    }
    leaderBoard.BeginRun(Sheets().LeaderBoardRewardList, Sheets().GlobalList[0], Storage().leaderBoardGroupId);
    RaceModel::OnScheduled();
}

void SpeedRaceModel::FollowSheets() {
    Record& record = Storage();
    if (HasJoined() && !CurRacing()) record.curRacingIndex = Sheets().IdOfRound(record.runRounds);
    if (CurRacing()) Race().FollowTarget(Sheets().ScoreList, Sheets().PlansOf(*CurRacing()));
}

ResList SpeedRaceModel::Settle(Record& record) {
    // A chest that is due follows the result.
    if (HasAttended(record.activityId) && (HasResultWaiting() || ending.IsRunning())) return {};
    ResList rewards = RaceModel::Settle(record);
    constexpr int mostChests = 100;  // A save may hold any number of wins.
    for (int i = 0; i < mostChests && record.totalWinRewardNum >= WinsPerChest && ChestOf(record); ++i)
        for (const ResData& reward : TakeChest(record)) rewards.push_back(reward);
    return rewards;
}

// --- The race

const SpeedRaceReward* SpeedRaceModel::RowOf(const Record& record) const {
    return Sheets().RaceWithId(record.curRacingIndex);
}

RobotRace SpeedRaceModel::RaceOf(Record& record) const {
    const SpeedRaceReward* row = RowOf(record);
    if (!row) return {record, {}};
    return {record, {.target = row->Collect, .finishers = row->RewardRank, .tie = RaceRules::Tie::BySeat}};
}

const SpeedRaceReward* SpeedRaceModel::NextRacing() const {
    if (!CurRacing()) return Sheets().RaceWithId(SpeedRaceReward::FirstId);
    return HasWon(Storage()) ? Sheets().GetNextConfig(*CurRacing()) : CurRacing();
}

int SpeedRaceModel::NextRound() const {
    return CurRacing() ? Storage().runRounds + (HasWon(Storage()) ? 1 : 0) : 1;
}

std::optional<RaceStanding> SpeedRaceModel::Standing() const {
    Racer me = CanJoin() ? nullptr : Race().Me();
    if (!me) return std::nullopt;
    return RaceStanding{.rank = Race().MyRank() + 1, .score = me->curScore};
}

void SpeedRaceModel::JoinRacing() {
    const SpeedRaceReward* next = IsRunning() && CanJoin() ? NextRacing() : nullptr;
    if (!next) return;
    Record& record = Storage();
    record.runRounds = NextRound();
    record.curRacingIndex = int(next->Id);
    record.joinTime = Now();
    record.isAward = false;
    Race().InitRacingPlayer(edition.host, Sheets().ScoreList, Sheets().PlansOf(*next));
    edition.events.join.Post();
    GameBIManager::Instance().SendGameEvent(edition.analytics.start, std::to_string(record.runRounds.Get()));
    if (int carried = record.nextAddScore; carried > 0) {
        record.nextAddScore = 0;
        Follow(Race().AddMyScore(carried));
    }
}

void SpeedRaceModel::Announce(const RaceChange& change) {
    if (change.hasEnded) edition.events.done.Post();
    if (!change.racers.empty()) edition.events.scoreUpdate.Post(change.racers);
}

ResList SpeedRaceModel::PrizeOf(int rank) const {
    if (!CurRacing() || rank < 0) return {};
    ResList prize = CurRacing()->PrizeOf(rank);
    prize.push_back(GetWinReward());
    return prize;
}

// The prize does not list the token that stands for the win in the reward box, because the win is counted here.
RaceResult SpeedRaceModel::Award(Record& record) {
    record.isAward = true;
    RaceResult result{.rank = RaceOf(record).MyRank(), .isWon = HasWon(record)};
    std::string round = std::to_string(record.runRounds.Get());
    GameBIManager::Instance().SendGameEvent(edition.analytics.leader, round, std::to_string(result.rank + 1));
    if (result.isWon) {
        SetTotalWinCount(record);
        result.prize = RowOf(record)->PrizeOf(result.rank);
        ReportPrize(result.prize);
    } else {
        GameBIManager::Instance().SendGameEvent(edition.analytics.fail, round);
    }
    return result;
}

std::optional<RaceResult> SpeedRaceModel::AwardRace() {
    std::optional<RaceResult> result = TakeResult();
    if (result && result->isWon) result->prize.push_back(GetWinReward());
    return result;
}

void SpeedRaceModel::GrantPrize(const ResList& prize) const {
    ReportPrize(prize);
    UserData::Instance().AddRes(prize, edition.analytics.prizeReason);
}

void SpeedRaceModel::ReportPrize(const ResList& prize) const {
    for (const ResData& reward : prize)
        if (!UserData::IsResource(reward.id))
            GameBIManager::Instance().SendMergeEvent(
                {.MergeEventType = edition.analytics.prizeItem, .itemAId = reward.id});
}

// --- Score

void SpeedRaceModel::AddScore(const ScoreGain& gain) {
    if (gain.points < 1 || !IsRunning()) return;
    Storage().totalCollection += gain.points;
    if (LeaderBoardRecord board = leaderBoard.Current()) CommonLeaderBoardUtils::CollectStar(board, gain.points);
    if (!IsJoinRacing()) return;
    Follow(Race().AddMyScore(gain.points));
    FlyScore(gain, edition.entries.board, edition.entries.home,
             {this, [this](int share) { edition.events.scoreArrived.Raise(share); }});
}

// --- Wins

void SpeedRaceModel::SetTotalWinCount(Record& record) const {
    ++record.totoalWinNum;
    ++record.totalWinRewardNum;
    edition.totalWinRefresh.Post();
}

// The save names the chest only behind the first one.
const SpeedRaceTotalWinReward* SpeedRaceModel::ChestOf(const Record& record) const {
    const auto rows = Sheets().TotalWinRows(record.groupId);
    for (const SpeedRaceTotalWinReward* row : rows)
        if (row->Id == record.curWinId) return row;
    return rows.empty() ? nullptr : rows.front();
}

ResList SpeedRaceModel::TakeChest(Record& record) const {
    const SpeedRaceTotalWinReward& chest = *ChestOf(record);
    ResList rewards = chest.Rewards();
    GameBIManager::Instance().SendMergeEvent(rewards, edition.analytics.chestItem);
    GameBIManager::Instance().SendGameEvent(edition.analytics.winNum, "1", std::to_string(chest.Id));
    ChangeCurrentTotalWinConfig(record);
    return rewards;
}

void SpeedRaceModel::ChangeCurrentTotalWinConfig(Record& record) const {
    record.totalWinRewardNum = std::max(record.totalWinRewardNum - WinsPerChest, 0);
    auto rows = Sheets().TotalWinRows(record.groupId);
    if (auto row = std::ranges::find(rows, ChestOf(record)); row != rows.end()) {
        if ((*row)->IsLoop != SpeedRaceTotalWinReward::Repeats && row + 1 != rows.end()) ++row;
        record.curWinId = int((*row)->Id);
    }
    edition.totalWinRefresh.Post();
}

void SpeedRaceModel::ClaimTotalWinReward(Callback<> shown) {
    if (!CanShowTotalWinReward()) return;
    CommonRewardManager::Instance().PopCommonReward(TakeChest(Storage()), Grant::Now, edition.analytics.chestReason,
                                                    std::move(shown));
}

// --- Windows

void SpeedRaceModel::TryOpenMain() {
    if (!IsRunning() || ending.IsRunning()) return;
    UIManager::Instance().OpenHomeWindow(CanJoin() ? edition.windows.start : edition.windows.main);
}

void SpeedRaceModel::OpenSpeedRaceWinning() {
    if (!IsRunning() || ending.IsRunning()) return;
    UIManager::OpenAt<UIPopupSpeedRaceWinningController>(edition.windows.winning,
                                                         {.endCall = {this, &SpeedRaceModel::TryOpenMain}});
}

bool SpeedRaceModel::CanShowJoinRacing() {
    return IsRunning() && CanJoin() && !ending.IsRunning() && PopUpDaily(edition.coolTimeKey, edition.windows.start);
}

bool SpeedRaceModel::OpenResult() {
    return UIManager::OpenAt<SpeedRaceWindow>(edition.windows.main, {.isCanClose = false});
}

bool SpeedRaceModel::BeginEnding(double delay) {
    if (!HasResultWaiting() || ending.IsRunning()) return false;
    ending = StartShared(PlaySpeedRaceEnding(this, *AwardRace(), delay));
    return true;
}

// --- Debug options

void SpeedRaceModel::DebugReset() {
    ending.Stop();
    leaderBoard.ForgetRecords();
    ForgetDailyPopUp(edition.coolTimeKey);
    RestartRun();
}

void SpeedRaceModel::SetRobotScore(int index, int score) {
    const auto& racers = Storage().playerList;
    if (index >= 0 && static_cast<size_t>(index) < racers.Count())
        Follow(Race().SetRobotScore(Racer(racers[static_cast<size_t>(index)]), score));
    CheckRobotScoreUpdate();
}

}
