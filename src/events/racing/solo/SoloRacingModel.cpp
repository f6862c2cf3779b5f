#include "events/racing/solo/SoloRacingModel.h"

#include <cstdint>
#include <string>

#include "events/kit/model/EventPopUps.h"
#include "events/kit/views/EventIcon.h"
#include "events/racing/RaceEvents.h"
#include "events/racing/rounds/RaceResult.h"
#include "events/racing/solo/SoloRacingConfigManager.h"
#include "events/racing/solo/UISoloRacingMainController.h"
#include "game/economy/ExperenceModel.h"
#include "liveops/entries/ActivityDynamicEntryConst.h"
#include "liveops/groups/AdTables.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

using SoloRow = Config::SoloRacingReward;

const Config::SoloRacingConfigManager& SoloSheets() {
    return Config::SoloRacingConfigManager::Instance();
}

bool HasWon(StorageSoloRacing& record) {
    return record.isDone && RobotRace(record, {}).MyRank() == 0;
}

// Marks a won race as paid and returns its rewards.
ResList TakeWin(StorageSoloRacing& record) {
    record.isAward = true;
    const SoloRow* race = SoloSheets().FindRace(record.curRacingIndex);
    if (race) record.awardList.Add(race->Id);
    return SoloRacingModel::RewardsOf(race);
}

void Announce(const RaceChange& change) {
    if (change.hasEnded) EventEnum::SOLO_RACING_DONE.Post();
    if (!change.racers.empty()) EventEnum::SOLO_RACING_SCORE_UPDATE.Post();
}

}

SoloRacingModel::SoloRacingModel()
    : EventModel({.key = "solo_race",
                  .type = "OPS_EVENT_TYPE_SOLO_RACING",
                  .unlock = FuncUnlockType::SoloRacing,
                  .loadSheets = LoadSheets<Config::SoloRacingConfigManager>,
                  .endReason = {Protocol::ITEM_CHANGE_REASON_SOLO_RACE_GET},
                  .group = &Ad::Common::SoloRacingGroup},
                 &StorageHome::soloRacing) {}

// --- The run

void SoloRacingModel::OnScheduled() {
    if (IsAllDone() && !IsTimeUp()) Storage().isShowEnd = true;  // after the last win
    if (robotTicks.IsRunning()) return;
    robotTicks = Every(this, "CheckRobotScoreUpdate", RobotRace::TickSeconds, RobotRace::TickSeconds,
                       [this] { CheckRobotScoreUpdate(); });
}

void SoloRacingModel::OnSheets() {
    StorageSoloRacing& record = Storage();
    if (record.groupId < 1 && !HasJoined()) record.groupId = PlayerGroup();
    chain = {SoloSheets().SoloRacingRewardList, record.groupId, SoloSheets().SoloRacingGlobalList[0].OpenCycle};
}

void SoloRacingModel::FollowSheets() {
    if (HasJoined() && !CurRacing()) chain.StandIn(Storage());
    if (CurRacing()) Race().FollowTarget(SoloSheets().SoloRacingScoreList, RobotPlans());
}

ResList SoloRacingModel::Settle(StorageSoloRacing& record) {
    const bool isOwed = !record.isAward && HasWon(record) && !HasAttended(record.activityId);
    return isOwed ? TakeWin(record) : ResList{};
}

// --- The sequence of races

const SoloRow* SoloRacingModel::CurRacing() const {
    return IsInitFromServer() && HasJoined() ? SoloSheets().FindRace(Storage().curRacingIndex) : nullptr;
}

const SoloRow* SoloRacingModel::NextRace() const {
    const Row* current = CurRacing();
    if (!current) return SoloSheets().FindRace(Row::FirstId);
    const Row* next = HasWon(Storage()) ? chain.After(*current) : nullptr;
    return next ? next : current;
}

ResList SoloRacingModel::RewardsOf(const Row* race) {
    return race ? ResData::FromLists(race->RewardId, race->RewardNum) : ResList{};
}

bool SoloRacingModel::IsAllDone() const {
    const StorageList<int>& won = Storage().awardList;
    return !won.IsEmpty() && chain.EndsWith(won[won.Count() - 1]);
}

// --- One race

RobotRace SoloRacingModel::Race() const {
    const Row* race = CurRacing();
    return {Storage(), {.target = race ? int{race->Collect} : 0}};
}

std::function<RobotPlan(int)> SoloRacingModel::RobotPlans() const {
    return [plan = SoloSheets().PlanOfRobots(*CurRacing(), Storage().currentLevel)](int) { return plan; };
}

void SoloRacingModel::JoinOrInitRacing() {
    const Row* race = ShowEntrance() && CanJoin() ? NextRace() : nullptr;
    if (!race) return;
    StorageSoloRacing& record = Storage();
    if (!HasJoined()) {
        record.runRounds = 1;
        record.totalCollection = 0;
        record.awardList.Clear();
        record.rewardList.Clear();
    } else if (HasWon(record)) {
        record.runRounds += 1;
    }
    record.curRacingIndex = race->Id;
    record.joinTime = Now();
    record.currentLevel = ExperenceModel::Instance().GetLevel();
    record.isAward = false;
    Race().InitRacingPlayer(RaceHost::Admiral, SoloSheets().SoloRacingScoreList, RobotPlans());

    EventEnum::SOLO_RACING_JOIN.Post();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_SOLO_RACE_START,
                                            std::to_string(record.runRounds.Get()));
}

void SoloRacingModel::AddScore(int score, Vec3 scrPos) {
    if (score <= 0 || !IsRunning()) return;
    Storage().totalCollection += score;
    if (!IsJoinRacing()) return;
    Announce(Race().AddMyScore(score));
    FlyScore(score, scrPos);
    EventEnum::SOLO_RACING_FLY_SUCCESS.Raise(score);
}

void SoloRacingModel::FlyScore(int count, Vec3 scrPos) const {
    using namespace ActivityDynamicEntryConst;
    EventIcon::FlyTokens(EventIcon::KeyInSight(Dc_GameSoloRacing, Dc_HomeSoloRacing), count, scrPos);
}

void SoloRacingModel::CheckRobotScoreUpdate() {
    if (IsRunning() && CurRacing()) Announce(Race().CheckRobotScoreUpdate());
}

std::optional<SoloRaceResult> SoloRacingModel::TakeResult() {
    if (!HasResultWaiting()) return std::nullopt;
    SoloRaceResult result{.round = Storage().runRounds, .rank = Race().MyRank()};
    Storage().isAward = true;
    if (result.rank == 0) result.prize.emplace(TakeWin(Storage()), Info().endReason);
    return result;
}

Racer SoloRacingModel::LeadingRobot() const {
    for (const Racer& racer : Storage().playerList)
        if (!racer->isMe) return racer;
    return nullptr;
}

// --- Windows

void SoloRacingModel::TryOpenMain() {
    if (!IsRunning()) return;
    UIManager::Instance().OpenHomeWindow(IsAllDone() ? UINameConst::UISoloRacingEnd
                                         : CanJoin() ? UINameConst::UISoloRacingStart
                                                     : UINameConst::UISoloRacingMain);
}

bool SoloRacingModel::CanShowJoinRacing() {
    return ShowEntrance() && CanJoin() && PopUpDaily(coolTimeKey, UINameConst::UISoloRacingStart);
}

bool SoloRacingModel::CanShowEnd() {
    return HasJoined() && HasEnded(Storage()) && PopUpOnce(Storage().isShowEnd, UINameConst::UISoloRacingEnd);
}

bool SoloRacingModel::TimeCheckRacingEnding() {
    if (!HasResultWaiting() || !CurRacing() || !(IsRunning() || HasAttended(ActivityId))) return false;
    return MayTellRace(HasWon(Storage())) &&
           UIManager::Open<UISoloRacingMainController>({.isCanClose = false}) != nullptr;
}

// --- Debug options

void SoloRacingModel::SetRobotScore(int score) {
    if (CurRacing()) Announce(Race().SetRobotScore(LeadingRobot(), score));
}

void SoloRacingModel::DebugReset() {
    ForgetDailyPopUp(coolTimeKey);
    RestartRun();
}

}
