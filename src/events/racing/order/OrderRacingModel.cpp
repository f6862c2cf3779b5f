#include "events/racing/order/OrderRacingModel.h"

#include <algorithm>
#include <utility>

#include "common/random/Choice.h"
#include "common/time/TimeTexts.h"
#include "config/global/GlobalConfigManager.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/robots/HeadPool.h"
#include "events/racing/RaceEvents.h"
#include "events/racing/order/OrderRacingConfigManager.h"
#include "events/racing/rounds/RaceResult.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdTables.h"
#include "platform/time/Durations.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "services/player/HeadIconUtils.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

using OrderRound = Config::OrderRacingReward;

const Config::OrderRacingConfigManager& OrderSheets() {
    return Config::OrderRacingConfigManager::Instance();
}

Racer MeIn(const StorageOrderRacing& record) {
    for (const Racer& racer : record.playerList)
        if (racer->isMe) return racer;
    return nullptr;
}

bool HasWon(const StorageOrderRacing& record) {
    return record.isDone && MeIn(record) && MeIn(record)->isDone;
}

// Marks the round as shown and paid, and takes the robots out of the save. Returns the player's share, or id 0.
ResData Close(StorageOrderRacing& record) {
    ResData share;
    const OrderRound* round = OrderSheets().FindRound(record.curRacingIndex);
    if (!HasWon(record)) {
        if (Racer me = MeIn(record)) me->isDone = false;  // may have passed some stones
    } else if (round) {
        share = round->ShareWith(static_cast<int>(record.completeList.Count()));
        record.awardList.Add(round->Id);
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LAVA_REWARD,
                                                std::to_string(record.runRounds.Get()));
    }
    record.isProgressDone = record.isDone = record.isAward = true;
    record.playerList.RemoveAll([](const Racer& racer) { return !racer->isMe; });
    record.completeList.Clear();
    record.lastCompleteList.Clear();
    return share;
}

}

OrderRacingModel::OrderRacingModel()
    : EventModel({.key = "order_race",
                  .type = "OPS_EVENT_TYPE_ORDER_RACING",
                  .unlock = FuncUnlockType::OrderRacing,
                  .loadSheets = LoadSheets<Config::OrderRacingConfigManager>,
                  .endReason = {Protocol::ITEM_CHANGE_REASON_LAVA_GET},
                  .group = &Ad::Common::OrderRacingGroup},
                 &StorageHome::orderRacing),
      monitor({this, &OrderRacingModel::ShowEntrance}, {this, &OrderRacingModel::OnCollect}) {}

// --- The run

void OrderRacingModel::OnSheets() {
    StorageOrderRacing& record = Storage();
    if (record.groupId < 1) record.groupId = PlayerGroup();
    record.curProgressIndex = std::clamp<int>(record.curProgressIndex, 0, Row::MostStages - 1);  // may be any number
    chain = {OrderSheets().OrderRacingRewardList, record.groupId, OrderSheets().OrderRacingGlobalList[0].OpenCycle};
}

void OrderRacingModel::FollowSheets() {
    if (HasJoined() && !CurRacing()) chain.StandIn(Storage());
}

void OrderRacingModel::OnScheduled() {
    CrossIfNoStageIsLeft();
    PassIfNoOrderIsLeft();
    if (IsAllDone() && HasTimeLeft()) Storage().isShowEnd = true;  // after the last win
    monitor.RegisterCollectionEvent();
    if (!stageWatch.IsRunning()) stageWatch = Every(this, "CalRacingEnd", 1, 1, [this] { CalRacingEnd(); });
}

// New sheets may have fewer stones. Whoever has passed as many has crossed.
void OrderRacingModel::CrossIfNoStageIsLeft() {
    const Row* round = CurRacing();
    Racer me = Me();
    StorageOrderRacing& record = Storage();
    const int passed = record.curProgressIndex + (record.isProgressDone ? 1 : 0);
    if (!round || !me || record.isDone || passed < round->StageCount()) return;
    record.curProgressIndex = round->StageCount() - 1;
    me->isDone = record.isProgressDone = record.isDone = true;
}

// New sheets may ask for fewer orders than the player has served, and some were served before the last hop was shown.
void OrderRacingModel::PassIfNoOrderIsLeft() {
    Racer me = Me();
    if (!me || !CurRacing() || !IsJoinRacing() || OrdersToNextStone() > 0) return;
    me->isDone = true;
    CalRacingEnd();
    EventEnum::ORDER_RACING_SCORE_UPDATE.Post({});
}

// The pond shows one hop after the other, and the run may end before the last one.
void OrderRacingModel::CrossIfAllIsServed(StorageOrderRacing& record) {
    const Row* round = OrderSheets().FindRound(record.curRacingIndex);
    Racer me = MeIn(record);
    const int last = round ? round->StageCount() - 1 : 0;
    if (!round || !me || !me->isDone || record.isDone || me->curScore < round->Collect[static_cast<size_t>(last)])
        return;
    while (record.curProgressIndex < last) BeginStage(*round, record.curProgressIndex + 1, record.completeList.Copy());
    me->isDone = record.isProgressDone = record.isDone = true;
}

// Whoever has not crossed when the run ends gets nothing.
ResList OrderRacingModel::Settle(StorageOrderRacing& record) {
    CrossIfAllIsServed(record);
    if (record.curRacingIndex < 1 || record.isAward || !HasWon(record) || HasAttended(record.activityId)) return {};
    ResData share = Close(record);
    return share.id ? ResList{share} : ResList{};
}

// The stage keeps the time that it had left then.
void OrderRacingModel::OnProlonged(StorageOrderRacing& record, int64_t lastEnd) {
    if (!record.isProgressDone && record.curProgressEndTime > lastEnd) record.curProgressEndTime += Now() - lastEnd;
}

void OrderRacingModel::CleanUp(StorageOrderRacing& record) {
    if (!record.isAward) Close(record);
}

// --- The sequence of rounds

const OrderRound* OrderRacingModel::CurRacing() const {
    return IsInitFromServer() && HasJoined() ? OrderSheets().FindRound(Storage().curRacingIndex) : nullptr;
}

const OrderRound* OrderRacingModel::NextRound() const {
    const Row* current = CurRacing();
    if (!current) return OrderSheets().FindRound(Row::FirstId);
    const Row* next = HasWon(Storage()) ? chain.After(*current) : nullptr;
    return next ? next : current;
}

bool OrderRacingModel::IsAllDone() const {
    return chain.IsAllWon(Storage().awardList);
}

// --- One round

void OrderRacingModel::JoinOrInitRacing() {
    const Row* round = ShowEntrance() && CanJoin() ? NextRound() : nullptr;
    if (!round) return;
    StorageOrderRacing& record = Storage();
    const bool isFirst = !HasJoined();
    if (isFirst) {
        record.runRounds = 1;
        record.totalCollection = 0;
        record.awardList.Clear();
    } else if (HasWon(record)) {
        record.runRounds += 1;
    }
    record.joinTime = Now();
    record.curRacingIndex = int{round->Id};
    record.isDone = record.isAward = false;
    InitRacingPlayer(*round);
    EventEnum::ORDER_RACING_JOIN.Post();
    if (isFirst)
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_LAVA_START,
                                                std::to_string(record.runRounds.Get()));
}

// The player has seat 0.
void OrderRacingModel::InitRacingPlayer(const Row& round) {
    StorageOrderRacing& record = Storage();
    record.playerList.Clear();
    HeadPool heads{RaceHost::Ines};
    std::vector<int> robots;
    for (int seat = 0; seat < round.PlayerCount; ++seat) {
        auto racer = std::make_shared<StorageCommonRacingPlayer>();
        racer->seat = racer->lastShowRank = seat;
        racer->isMe = seat == 0;
        const AvatarViewState me = HeadIconUtils::GetMyViewState();
        racer->playerName = racer->isMe ? me.UserName : Config::GlobalConfigManager::GeRandomRobotName();
        racer->playerHead = racer->isMe ? me.HeadIconId : heads.Draw();
        if (!racer->isMe) racer->playerName = HeadPool::NameOf(racer->playerHead, racer->playerName);
        record.playerList.Add(std::move(racer));
        if (seat > 0) robots.push_back(seat);
    }
    BeginStage(round, 0, robots);
}

void OrderRacingModel::BeginStage(const Row& round, int stage, const std::vector<int>& entrants) {
    StorageOrderRacing& record = Storage();
    const auto at = static_cast<size_t>(stage);
    record.curProgressIndex = stage;
    record.curProgressEndTime = Now() + round.TimeLimit[at] * SecondMs;
    record.isProgressDone = false;
    if (Racer me = Me()) me->isDone = false;

    const int arriving = Random::Shared().Int(round.RobotWinMin[at], round.RobotWinMax[at]);
    std::vector<int> arrived = IListExtensions::GetRandomElements(entrants, arriving);
    std::ranges::sort(arrived);
    record.lastCompleteList.Clear();
    record.lastCompleteList.AddRange(entrants);
    record.completeList.Clear();
    record.completeList.AddRange(arrived);
}

void OrderRacingModel::AutoNextProgress() {
    const Row* round = IsRunning() && !Storage().isDone && Storage().isProgressDone ? CurRacing() : nullptr;
    if (!round) return;
    BeginStage(*round, Storage().curProgressIndex + 1, Storage().completeList.Copy());
    PassIfNoOrderIsLeft();
}

void OrderRacingModel::OnCollect(int kind, int count, int /*target*/) {
    if (kind == CollectionActivityMonitor::OrderCompleted) AddScore(count);
}

void OrderRacingModel::AddScore(int score) {
    if (score <= 0 || !IsRunning()) return;
    StorageOrderRacing& record = Storage();
    record.totalCollection += score;
    // Several ready orders are served faster than the pond opens, so those after a hop count for the next stone.
    const Row* round = HasJoined() && !record.isDone ? CurRacing() : nullptr;
    Racer me = Me();
    if (!round || !me) return;
    me->lastScore = me->curScore.Get();
    me->curScore += score;
    me->curRefreshTime = static_cast<uint64_t>(Now());
    if (me->curScore >= round->Collect[static_cast<size_t>(record.curProgressIndex)]) me->isDone = true;
    CalRacingEnd();
    EventEnum::ORDER_RACING_SCORE_UPDATE.Post(record.playerList.Copy());
    EventEnum::ORDER_RACING_FLY_SUCCESS.Raise(score);
}

void OrderRacingModel::CalRacingEnd() {
    const Row* round = IsRunning() && IsJoinRacing() ? CurRacing() : nullptr;
    if (!round) return;
    StorageOrderRacing& record = Storage();
    if (HasPassed()) {
        record.isProgressDone = true;
        record.isDone = record.curProgressIndex + 1 >= round->StageCount();
        EventEnum::ORDER_RACING_DONE.Post();
    } else if (StageTimeLeft() == 0 && !APIManager::Instance().IsClockInDoubt()) {
        record.isProgressDone = record.isDone = true;
        EventEnum::ORDER_RACING_SCORE_UPDATE.Post({});
    }
}

std::optional<OrderRaceResult> OrderRacingModel::TakeResult() {
    const Row* round = HasResultWaiting() ? CurRacing() : nullptr;
    if (!round) return std::nullopt;
    StorageOrderRacing& record = Storage();
    OrderRaceResult result{.isWon = HasWon(record), .pool = round->ShownPool()};
    for (const Racer& racer : record.playerList)
        if (record.completeList.Contains(racer->seat)) result.partners.push_back(racer);
    if (const ResData share = Close(record); result.isWon) {
        result.share = WhatArrives({share}).front();
        result.expected = CurrencyGroupManager::Instance().Expect(result.share);
        UserData::Instance().AddRes(share, Info().endReason);
    }
    return result;
}

Racer OrderRacingModel::Me() const {
    return MeIn(Storage());
}

bool OrderRacingModel::HasPassedNext() const {
    const Row* round = HasPassed() ? CurRacing() : nullptr;
    const int next = Storage().curProgressIndex + 1;
    return round && next < round->StageCount() && Me()->curScore >= round->Collect[static_cast<size_t>(next)];
}

int64_t OrderRacingModel::StageTimeLeft() const {
    return std::max<int64_t>(Storage().curProgressEndTime - Now(), 0);
}

int OrderRacingModel::OrdersToNextStone() const {
    const Row* round = IsJoinRacing() ? CurRacing() : nullptr;
    Racer me = Me();
    if (!round || !me) return 0;
    return std::max(round->Collect[static_cast<size_t>(Storage().curProgressIndex)] - me->curScore, 0);
}

float OrderRacingModel::GetProgressEndTime() const {
    const Row* round = CurRacing();
    const int stage = Storage().curProgressIndex;
    if (!round || stage < 0 || stage >= round->StageCount()) return 1;
    return static_cast<float>(StageTimeLeft()) / SecondMs /
           static_cast<float>(round->TimeLimit[static_cast<size_t>(stage)]);
}

std::string OrderRacingModel::GetProgressEndTimeString() const {
    return CommonUtils::FormatLongToTimeStr(StageTimeLeft());
}

// --- Windows

void OrderRacingModel::TryOpenMain() {
    if (!IsRunning()) return;
    UIManager::Instance().OpenHomeWindow(IsAllDone() ? UINameConst::UIOrderRacingEnd
                                         : CanJoin() ? UINameConst::UIOrderRacingStart
                                                     : UINameConst::UIOrderRacingMain);
}

bool OrderRacingModel::CanShowJoinRacing() {
    return ShowEntrance() && CanJoin() && PopUpDaily(coolTimeKey, UINameConst::UIOrderRacingStart);
}

bool OrderRacingModel::CanShowEnd() {
    return HasJoined() && HasEnded(Storage()) && PopUpOnce(Storage().isShowEnd, UINameConst::UIOrderRacingEnd);
}

bool OrderRacingModel::TimeCheckRacingEnding() {
    // A hop waits for the coins of the order that has brought it. After the run there is no next stone to hop to.
    const bool isDue = IsRunning() ? IsStageWaiting() && !CurrencyGroupManager::Instance().IsExpecting()
                                   : HasResultWaiting() && HasAttended(ActivityId);
    return isDue && CurRacing() && MayTellRace(HasPassed()) &&
           UIManager::Instance().OpenWindow(UINameConst::UIOrderRacingMain);
}

// --- Debug options

void OrderRacingModel::SetProgressEndTime(int seconds) {
    Storage().curProgressEndTime = Now() + seconds * SecondMs;
}

void OrderRacingModel::DebugReset() {
    ForgetDailyPopUp(coolTimeKey);
    RestartRun();
}

}
