#include "events/racing/energy/EnergyRaceModel.h"

#include <algorithm>
#include <cstdint>

#include "events/kit/model/EventPopUps.h"
#include "events/racing/RaceEvents.h"
#include "events/racing/energy/EnergyRaceConfigManager.h"
#include "liveops/groups/AdTables.h"
#include "platform/time/Durations.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

using Climber = EnergyRaceModel::Ladder::Racer;

const Config::EnergyRaceConfigManager& ClimbSheets() {
    return Config::EnergyRaceConfigManager::Instance();
}

int IndexOf(const EnergyRaceModel::Row& level) {
    auto ladder = ClimbSheets().LadderOf(level.Group);
    return static_cast<int>(std::ranges::find(ladder, &level) - ladder.begin());
}

int CountFinished(const StorageEnergyRace& record) {
    return static_cast<int>(std::ranges::count_if(
        record.playerList, [](const Climber& racer) { return racer->isDone || racer->isSubstitution; }));
}

}

EnergyRaceModel::EnergyRaceModel()
    : RaceModel({.key = "energy_race",
                 .type = "OPS_EVENT_TYPE_ENERGY_RACE",
                 .unlock = FuncUnlockType::EnergyRace,
                 .loadSheets = LoadSheets<Config::EnergyRaceConfigManager>,
                 .endReason = {Protocol::ITEM_CHANGE_REASON_ENERGYRACE_GET},
                 .group = &Ad::Common::EnergyRaceGroup},
                &StorageHome::energyRace) {}

// --- The run

void EnergyRaceModel::OnRunBegins(Record& record) {
    record.groupId = PlayerGroup(Config::EnergyRaceConfigManager::DefaultGroup);
    record.isInitGroup = true;
}

void EnergyRaceModel::OnSheets() {
    levels = ClimbSheets().LadderOf(Storage().groupId);
}

// A run that began with the built-in sheets may get others that number the levels otherwise. Whoever has not heard the
// end of theirs stays on it. Only between two levels does the ladder begin anew.
void EnergyRaceModel::FollowSheets() {
    Record& record = Storage();
    if (HasJoined() && !RowOf(record))
        record.curRacingId = IsTold() ? 0 : int{levels[EnergyRaceSeats(record.raceLevel).MyLevel()]->Id};
    if (const Row* level = RowOf(record))
        RaceOf(record).FollowTarget(ClimbSheets().EnergyRaceScoreList,
                                    [level](int seat) { return ClimbSheets().PlanOf(*level, seat); });
}

void EnergyRaceModel::OnScheduled() {
    if (!Storage().isJoin) {
        Storage().isJoin = true;
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ENERGYRACE_START);
    }
    RaceModel::OnScheduled();
}

// Whoever left while their win was shown is on the next level when they return.
void EnergyRaceModel::OnPhaseBegins(EventPhase phase) {
    if (phase == EventPhase::Running && CanJoin() && NextLevel()) JoinOrInitRacing();
}

// --- The ladder

const EnergyRaceModel::Row* EnergyRaceModel::RowOf(const Record& record) const {
    return ClimbSheets().EnergyRaceRewardList.Find(record.curRacingId);
}

int EnergyRaceModel::GetCurrentIndex() const {
    return CurrentEnergyRaceReward() ? IndexOf(*CurrentEnergyRaceReward()) : 0;
}

EnergyRaceModel::Ladder EnergyRaceModel::RaceOf(Record& record) const {
    const Row* level = RowOf(record);
    if (!level) return {record, {}};
    return {record,
            {.target = level->Collect,
             .finishers = level->RewardRank,
             .tie = RaceRules::Tie::BySeat,
             .robots = Climbers - 1}};
}

const EnergyRaceModel::Row* EnergyRaceModel::NextLevel() const {
    auto next = static_cast<size_t>(GetCurrentIndex()) + 1;
    return HasWon(Storage()) && next < levels.size() ? levels[next] : nullptr;
}

void EnergyRaceModel::JoinOrInitRacing() {
    if (!IsRunning() || !CanJoin() || levels.empty()) return;
    Record& record = Storage();
    const Row* next = NextLevel();
    if (next) {
        MoveHeadsUp();
    } else if (HasJoined()) {
        record.roundNum = HasWon(record) ? record.roundNum + 1 : 0;
    }
    record.joinTime = Now();
    record.curRacingId = next ? next->Id : levels.front()->Id;
    record.isAward = false;
    if (next)
        CarryUp();
    else
        BeginLadder();
    EventEnum::ENERGY_RACING_JOIN.Post();
    EventEnum::ENERGY_RACING_SCORE_UPDATE.Post();
}

void EnergyRaceModel::BeginLadder() {
    EventEnum::ENERGY_RACING_RESTART.Raise();
    Record& record = Storage();
    RaceOf(record).InitRacingPlayer(RaceHost::Bram, ClimbSheets().EnergyRaceScoreList,
                                    [level = levels.front()](int seat) { return ClimbSheets().PlanOf(*level, seat); });
    std::vector<int> heads;
    for (const Climber& racer : record.playerList)
        if (!racer->isMe) heads.push_back(racer->playerHead);
    EnergyRaceSeats(record.raceLevel).Begin(heads);
}

// Those who have won race on, and some of the others watch.
void EnergyRaceModel::CarryUp() {
    Record& record = Storage();
    const Row& level = *CurrentEnergyRaceReward();
    std::vector<int> leftBehind;
    record.playerList.RemoveAll([&](const Climber& racer) {
        bool isOut = !racer->isMe && !racer->isDone && !racer->isSubstitution;
        if (isOut) leftBehind.push_back(racer->playerHead);
        return isOut;
    });
    if (!level.IsPodium()) EnergyRaceSeats(record.raceLevel).AddCrowd(GetCurrentIndex(), leftBehind);
    for (int seat = 0; const Climber& racer : record.playerList) {
        racer->seat = seat++;
        racer->curScore = racer->lastScore = 0;
        racer->curRefreshTime = 0;
        racer->isDone = racer->isSubstitution = false;
        racer->addScoreList.Clear();
        if (!racer->isMe)
            RobotTimeline::CalRobotScoreChange(record.joinTime, level.Collect, *racer,
                                               ClimbSheets().PlanOf(level, racer->seat),
                                               ClimbSheets().EnergyRaceScoreList);
    }
    record.doneList.Clear();
    record.isDone = false;
}

int EnergyRaceModel::ScoreOf(int energy) const {
    return energy * static_cast<int>(ClimbSheets().EnergyRaceConfigList[0].Coefficient);
}

void EnergyRaceModel::AddScore(const ScoreGain& gain) {
    if (gain.points < 1 || !IsRunning()) return;
    Storage().totalCollection += gain.points;
    if (!IsJoinRacing()) return;
    Follow(Race().AddMyScore(gain.points));
    FlyScore(gain, "Dc_GameEnergyRace", "Dc_HomeEnergyRace");
}

void EnergyRaceModel::Announce(const Ladder::Change& change) {
    if (change.racers.empty()) return;
    const Record& record = Storage();
    for (int rank = 1; const Climber& racer : record.playerList) {
        racer->rank = rank++;
        // The player does not wait for the rest of the field. Those who lead it take the places that are left.
        if (record.isDone && racer->rank <= CurrentEnergyRaceReward()->RewardRank && !racer->isDone)
            racer->isSubstitution = true;
    }
    if (change.hasEnded) EventEnum::ENERGY_RACING_DONE.Post();
    EventEnum::ENERGY_RACING_SCORE_UPDATE.Post();
}

RaceResult EnergyRaceModel::Award(Record& record) {
    record.isAward = true;
    RaceResult result{.rank = RaceOf(record).MyRank(), .isWon = HasWon(record)};
    const Row* level = RowOf(record);
    if (level) result.round = IndexOf(*level);
    if (!result.isWon) return result;
    result.prize = level->PrizeAt(result.rank);
    GameBIManager::Instance().SendMergeEvent(result.prize, Protocol::MERGE_CHANGE_REASON_ENERGYRACE_GET);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ENERGYRACE_REWARD, std::to_string(result.round),
                                            std::to_string(record.roundNum + 1));
    return result;
}

ResList EnergyRaceModel::PrizeInReach() const {
    const Row* level = IsJoinRacing() ? CurrentEnergyRaceReward() : nullptr;
    return level ? level->PrizeAt(CountFinished(Storage())) : ResList{};
}

// --- What windows and icons show

Progress EnergyRaceModel::GetCurrentLevel() const {
    const Row* level = CanJoin() ? nullptr : CurrentEnergyRaceReward();
    Climber me = level ? RaceOf(Storage()).Me() : nullptr;
    return me ? Progress{.have = me->curScore, .need = level->Collect} : Progress{};
}

Progress EnergyRaceModel::GetProgress() const {
    const Row* level = CurrentEnergyRaceReward();
    if (!level) return {};
    auto done = std::ranges::count_if(Storage().playerList, [](const Climber& racer) { return racer->isDone.Get(); });
    return {.have = Storage().isDone ? int{level->RewardRank} : static_cast<int>(done), .need = level->RewardRank};
}

int EnergyRaceModel::GetFreePlaces() const {
    const Row* level = CurrentEnergyRaceReward();
    return level ? std::max(level->RewardRank - CountFinished(Storage()), 0) : 0;
}

std::vector<EnergyRaceSeats::Move> EnergyRaceModel::MoveHeadsUp() {
    const Row* level = CurrentEnergyRaceReward();
    if (!level) return {};
    Record& record = Storage();
    if (HasWinWaiting()) return {};  // the player goes up first, once that is told
    EnergyRaceSeats::Climb climb{.finished = CountFinished(record), .places = level->RewardRank};
    if (HasWon(record))
        climb.mySeat = level->IsPodium() ? RaceOf(record).MyRank() : EnergyRaceSeats::MySeat;
    else
        climb.isLost = record.isDone;
    return EnergyRaceSeats(record.raceLevel).MoveUp(GetCurrentIndex(), climb);
}

void EnergyRaceModel::TryOpenMain() {
    if (!IsRunning()) return;
    UIManager::Instance().OpenHomeWindow(CanJoin() ? UINameConst::UIPopupEnergyRaceStart
                                                   : UINameConst::UIEnergyRaceMain);
}

bool EnergyRaceModel::CanShowJoinRacing() {
    return IsRunning() && CanJoin() && PopUpDaily(coolTimeKey, UINameConst::UIPopupEnergyRaceStart);
}

bool EnergyRaceModel::OpenResult() {
    return UIManager::Instance().OpenHomeWindow(UINameConst::UIEnergyRaceMain);
}

bool EnergyRaceModel::CanShowEnd() {
    if (!HasEnded() || !IsJoinRacing() || !PopUpOnce(Storage().isShowEnd, UINameConst::UIPopupEnergyRaceEnd))
        return false;
    NoteDailyPopUp(coolTimeKey);  // one window of the race is enough for today
    return true;
}

// --- Debug options

void EnergyRaceModel::DebugForgetPopUp() {
    ForgetDailyPopUp(coolTimeKey);
}

void EnergyRaceModel::DebugReset() {
    DebugForgetPopUp();
    RestartRun();
}

void EnergyRaceModel::DebugSetRobotScore(int robots) {
    for (const Climber& racer : Storage().playerList) {
        if (racer->isMe) continue;
        if (robots-- <= 0) break;
        auto steps = racer->addScoreList.Copy();
        racer->addScoreList.Clear();
        for (auto time = static_cast<uint64_t>(Now()); const auto& [planned, score] : steps) {
            racer->addScoreList.Set(time, score);
            time += SecondMs;
        }
    }
    CheckRobotScoreUpdate();
}

}
