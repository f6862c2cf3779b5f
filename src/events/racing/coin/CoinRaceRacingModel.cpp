#include "events/racing/coin/CoinRaceRacingModel.h"

#include <string>

#include "events/kit/model/EventPopUps.h"
#include "events/racing/RaceEvents.h"
#include "events/racing/coin/CoinRaceRacingConfigManager.h"
#include "game/economy/ExperenceModel.h"
#include "liveops/groups/AdTables.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

const Config::CoinRaceRacingConfigManager& DashSheets() {
    return Config::CoinRaceRacingConfigManager::Instance();
}

}

CoinRaceRacingModel::CoinRaceRacingModel()
    : RaceModel({.key = "coin_race",
                 .type = "OPS_EVENT_TYPE_COIN_RACE_RACING",
                 .unlock = FuncUnlockType::CoinRaceRacing,
                 .loadSheets = LoadSheets<Config::CoinRaceRacingConfigManager>,
                 .endReason = {Protocol::ITEM_CHANGE_REASON_COIN_RACE_GET},
                 .group = &Ad::Common::CoinRaceRacingGroup},
                &StorageHome::coinRaceRacingDic),
      leaderBoard(*this, {.keyWord = "CoinRaceLeaderBoard",
                          .window = UINameConst::UICoinRaceRacingLeaderBoardMain,
                          .storage = &StorageHome::coinRaceLeaderBoard,
                          .reason = Protocol::ITEM_CHANGE_REASON_COIN_RACE_LEADER_BOARD_GET,
                          .finishEvent = Protocol::GAME_EVENT_COIN_RACE_LEADER_BOARD}) {}

const SpeedRaceEvents& CoinRaceRacingModel::Events() const {
    using namespace EventEnum;
    static constexpr SpeedRaceEvents events{.scoreUpdate = COIN_RACE_RACING_SCORE_UPDATE,
                                            .rankUpdate = COIN_RACE_RACING_SCORE_UPDATE_RANK,
                                            .join = COIN_RACE_RACING_JOIN,
                                            .done = COIN_RACE_RACING_DONE,
                                            .award = COIN_RACE_RACING_AWARD,
                                            .scoreArrived = COIN_RACE_RACING_FLY_SUCCESS};
    return events;
}

// --- The run

void CoinRaceRacingModel::OnRunBegins(Record& record) {
    record.groupId = PlayerGroup();
    record.leaderBoardGroupId =
        GroupOfLevel(DashSheets().CoinRaceLeaderBoardGroupList, ExperenceModel::Instance().GetLevel());
}

void CoinRaceRacingModel::OnSheets() {
    chain = {DashSheets().CoinRaceRacingRewardList, Storage().groupId};
}

void CoinRaceRacingModel::FollowSheets() {
    if (HasJoined() && !CurRacing()) chain.StandIn(Storage());
    if (CurRacing()) Race().FollowTarget(DashSheets().CoinRaceRacingScoreList, RobotPlans());
}

void CoinRaceRacingModel::OnScheduled() {
    leaderBoard.BeginRun(DashSheets().CoinRaceLeaderBoardRewardList, DashSheets().CoinRaceRacingGlobalList[0],
                         Storage().leaderBoardGroupId);
    RaceModel::OnScheduled();
}

// --- The chain of races

const CoinRaceRacingModel::Row* CoinRaceRacingModel::RowOf(const Record& record) const {
    if (record.curRacingIndex < 1) return nullptr;
    if (&record == &Storage()) return chain.Find(record.curRacingIndex);
    // The player may have been in another group in a past run.
    return RaceChain(DashSheets().CoinRaceRacingRewardList, record.groupId).Find(record.curRacingIndex);
}

RobotRace CoinRaceRacingModel::RaceOf(Record& record) const {
    const Row* race = RowOf(record);
    if (!race) return {record, {}};
    return {record, {.target = race->Collect, .finishers = race->RewardRank}};
}

const CoinRaceRacingModel::Row* CoinRaceRacingModel::GetNextConfig() const {
    if (!CurRacing()) return chain.First();
    return HasWon(Storage()) ? chain.After(*CurRacing()) : CurRacing();
}

bool CoinRaceRacingModel::IsAllDone() const {
    return !HasResultWaiting() && chain.IsAllWon(Storage().awardList);
}

// --- One race

std::function<RobotPlan(int)> CoinRaceRacingModel::RobotPlans() const {
    return [robots = DashSheets().CoinRaceRacingRobotList.Find(CurRacing()->RobotId)](int seat) {
        return robots->PlanOf(seat);
    };
}

void CoinRaceRacingModel::JoinOrInitRacing() {
    const Row* race = IsRunning() && CanJoin() ? GetNextConfig() : nullptr;
    if (!race) return;
    Record& record = Storage();
    if (!HasJoined()) {
        record.runRounds = 1;
        record.totalCollection = 0;
    } else if (HasWon(record)) {
        record.runRounds += 1;
    }
    record.curRacingIndex = race->Id;
    record.joinTime = Now();
    record.isAward = false;
    Race().InitRacingPlayer(RaceHost::Felix, DashSheets().CoinRaceRacingScoreList, RobotPlans());
    Events().join.Post();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_COIN_RACE_START,
                                            std::to_string(record.runRounds.Get()));
}

void CoinRaceRacingModel::AddScore(int score) {
    if (score < 1 || !IsRunning()) return;
    Storage().totalCollection += score;
    const Callback<> ranked{this, [this, score] {
                                if (IsAllDone()) Events().scoreArrived.Raise(score);  // the icons show this ranking now
                            }};
    if (LeaderBoardRecord board = leaderBoard.Current())
        CommonLeaderBoardUtils::CollectStar(board, score, ranked, ranked);
    if (IsJoinRacing()) Follow(Race().AddMyScore(score));
    Events().scoreArrived.Raise(score);
}

void CoinRaceRacingModel::Announce(const RaceChange& change) {
    if (change.hasEnded) Events().done.Post();
    if (!change.racers.empty()) Events().scoreUpdate.Post(change.racers);
}

RaceResult CoinRaceRacingModel::Award(Record& record) {
    record.isAward = true;
    RaceResult result{.rank = RaceOf(record).MyRank(), .isWon = HasWon(record)};
    std::string round = std::to_string(record.runRounds.Get());
    GameBIManager& analytics = GameBIManager::Instance();
    analytics.SendGameEvent(Protocol::GAME_EVENT_COIN_RACE_LEADER, round, std::to_string(result.rank + 1));
    if (!result.isWon) {
        analytics.SendGameEvent(Protocol::GAME_EVENT_COIN_RACE_FAIL, round);
        return result;
    }
    const Row& race = *RowOf(record);
    result.prize = race.PrizeOf(result.rank);
    record.awardList.Add(race.Id);
    record.rewardList.TryAdd(race.Id, result.rank + 1);
    analytics.SendMergeEvent(result.prize, Protocol::MERGE_CHANGE_REASON_COIN_RACE_GET);
    return result;
}

ResList CoinRaceRacingModel::PrizeInReach() const {
    return IsJoinRacing() ? CurRacing()->PrizeOf(static_cast<int>(Storage().doneList.Count())) : ResList{};
}

// --- Windows and icons

std::optional<RaceStanding> CoinRaceRacingModel::Standing() const {
    if (IsAllDone()) {
        LeaderBoardRecord board = leaderBoard.Current();
        int rank = board ? CommonLeaderBoardUtils::SortController(board).MyRank() : 0;
        if (rank < 1) return std::nullopt;
        return RaceStanding{.rank = rank, .score = board->starCount};
    }
    Racer me = CanJoin() ? nullptr : Race().Me();
    if (!me) return std::nullopt;
    return RaceStanding{.rank = Race().MyRank() + 1, .score = me->curScore};
}

Progress CoinRaceRacingModel::ToTarget() const {
    if (IsAllDone()) return {.have = Storage().totalCollection};
    Racer me = CanJoin() ? nullptr : Race().Me();
    return me ? Progress{.have = me->curScore, .need = CurRacing()->Collect} : Progress{};
}

void CoinRaceRacingModel::TryOpenMain() {
    if (!IsRunning()) return;
    UIManager::Instance().OpenHomeWindow(IsAllDone() ? UINameConst::UICoinRaceRacingEnd
                                         : CanJoin() ? UINameConst::UICoinRaceRacingStart
                                                     : UINameConst::UICoinRaceRacingMain);
}

bool CoinRaceRacingModel::CanShowJoinRacing() {
    return IsRunning() && CanJoin() && PopUpDaily(coolTimeKey, UINameConst::UICoinRaceRacingStart);
}

bool CoinRaceRacingModel::OpenResult() {
    return UIManager::Instance().OpenHomeWindow(UINameConst::UICoinRaceRacingMain);
}

// --- Debug options

void CoinRaceRacingModel::DebugReset() {
    leaderBoard.ForgetRecords();
    DebugReset1();
    RestartRun();
}

void CoinRaceRacingModel::DebugReset1() {
    ForgetDailyPopUp(coolTimeKey);
}

void CoinRaceRacingModel::SetRobotScore(int index, int score) {
    const auto& racers = Storage().playerList;
    if (index >= 0 && static_cast<size_t>(index) < racers.Count())
        Follow(Race().SetRobotScore(racers[static_cast<size_t>(index)], score));
}

}
