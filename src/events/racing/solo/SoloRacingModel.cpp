#include "events/racing/solo/SoloRacingModel.h"

#include <cstdint>
#include <string>

#include "events/kit/model/EventPopUps.h"
#include "events/kit/views/EventIcon.h"
#include "events/racing/RaceEvents.h"
#include "events/racing/solo/SoloRacingConfigManager.h"
#include "events/racing/solo/UISoloRacingMainController.h"
#include "game/economy/ExperenceModel.h"
#include "liveops/groups/AdTables.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

using SoloRow = Config::SoloRacingReward;

const Config::SoloRacingConfigManager& SoloSheets() {
    return Config::SoloRacingConfigManager::Instance();
}

}

SoloRacingModel::SoloRacingModel()
    : RaceModel({.key = "solo_race",
                 .type = "OPS_EVENT_TYPE_SOLO_RACING",
                 .unlock = FuncUnlockType::SoloRacing,
                 .loadSheets = LoadSheets<Config::SoloRacingConfigManager>,
                 .endReason = {Protocol::ITEM_CHANGE_REASON_SOLO_RACE_GET},
                 .group = &Ad::Common::SoloRacingGroup},
                &StorageHome::soloRacing) {}

// --- The run

void SoloRacingModel::OnScheduled() {
    RaceModel::OnScheduled();
    if (IsAllDone() && HasTimeLeft()) Storage().isShowEnd = true;  // after the last win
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

// --- The sequence of races

const SoloRow* SoloRacingModel::CurRacing() const {
    return IsInitFromServer() && HasJoined() ? SoloSheets().FindRace(Storage().curRacingIndex) : nullptr;
}

const SoloRow* SoloRacingModel::NextRace() const {
    const Row* current = CurRacing();
    if (!current) return SoloSheets().FindRace(Row::FirstId);
    const Row* next = Race().HasWon() ? chain.After(*current) : nullptr;
    return next ? next : current;
}

ResList SoloRacingModel::RewardsOf(const Row* race) {
    return race ? ResData::FromLists(race->RewardId, race->RewardNum) : ResList{};
}

bool SoloRacingModel::IsAllDone() const {
    return !HasResultWaiting() && chain.IsAllWon(Storage().awardList);
}

// --- One race

RobotRace SoloRacingModel::RaceOf(StorageSoloRacing& record) const {
    const Row* race = SoloSheets().FindRace(record.curRacingIndex);
    return {record, {.target = race ? int{race->Collect} : 0}};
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
    } else if (Race().HasWon()) {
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
    Follow(Race().AddMyScore(score));
    FlyScore(score, scrPos);
    EventEnum::SOLO_RACING_FLY_SUCCESS.Raise(score);
}

void SoloRacingModel::FlyScore(int count, Vec3 scrPos) const {
    EventIcon::FlyTokens(EventIcon::KeyInSight("Dc_GameSoloRacing", "Dc_HomeSoloRacing"), count, scrPos);
}

void SoloRacingModel::Announce(const RaceChange& change) {
    if (change.hasEnded) EventEnum::SOLO_RACING_DONE.Post();
    if (!change.racers.empty()) EventEnum::SOLO_RACING_SCORE_UPDATE.Post();
}

RaceResult SoloRacingModel::Award(StorageSoloRacing& record) {
    record.isAward = true;
    const RobotRace race = RaceOf(record);
    RaceResult result{.round = record.runRounds, .rank = race.MyRank(), .isWon = race.HasWon()};
    const Row* row = result.isWon ? SoloSheets().FindRace(record.curRacingIndex) : nullptr;
    if (row) record.awardList.Add(row->Id);
    result.prize = RewardsOf(row);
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

bool SoloRacingModel::OpenResult() {
    return CurRacing() && UIManager::Open<UISoloRacingMainController>({.isCanClose = false});
}

// --- Debug options

void SoloRacingModel::SetRobotScore(int score) {
    if (CurRacing()) Follow(Race().SetRobotScore(LeadingRobot(), score));
}

void SoloRacingModel::DebugReset() {
    ForgetDailyPopUp(coolTimeKey);
    RestartRun();
}

}
