#include "events/racing/regatta/CityExpressModel.h"

#include <algorithm>
#include <string>

#include "common/random/Choice.h"
#include "events/kit/guides/EventGuide.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/PhaseLength.h"
#include "events/kit/model/SeenWindows.h"
#include "events/kit/model/Uncollected.h"
#include "events/kit/robots/HeadPool.h"
#include "events/racing/regatta/CityExpressConfigManager.h"
#include "events/racing/regatta/CityExpressPopups.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "platform/core/Format.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

const Config::CityExpressConfigManager& RegattaSheets() {
    return Config::CityExpressConfigManager::Instance();
}

// Marks it as finished and returns the prize that is owed for it. Its robots leave the save.
CityExpressPrize Finish(StorageCityExpressRound& round) {
    round.rank = CityExpressPlayerSortController(round).MyRank();
    round.isFinish = true;
    round.robotList.Clear();
    CityExpressPrize prize{.rank = round.rank, .rewards = Uncollected::TakeAll(round.unCollectRewards)};
    GameBIManager& analytics = GameBIManager::Instance();
    for (const ResData& reward : prize.rewards)
        analytics.SendGameEvent(Protocol::GAME_EVENT_CITYEXPRESS_OVER_REWARD, std::to_string(reward.id),
                                std::to_string(reward.count));
    analytics.SendGameEvent(Protocol::GAME_EVENT_CITYEXPRESS_OVER_STATE, std::to_string(round.roundConfigId.Get()),
                            std::to_string(prize.rank));
    return prize;
}

// Settles the place of a player who has reached the target. `unCollectRewards` holds the prize until it is collected.
void Arrive(StorageCityExpressRound& round) {
    round.rank = CityExpressPlayerSortController(round).MyRank();
    round.unCollectRewards.Clear();
    Uncollected::Add(round.unCollectRewards, RegattaSheets().GetRewardsByRank(round.roundConfigId, round.rank));
}

}

CityExpressModel::CityExpressModel()
    : EventModel({.key = "regatta",
                  .type = "OPS_EVENT_TYPE_CITY_EXPRESS",
                  .unlock = FuncUnlockType::CityExpress,
                  .loadSheets = LoadSheets<Config::CityExpressConfigManager>,
                  .endReason = {Protocol::ITEM_CHANGE_REASON_CITYEXPRESS_GET}},
                 &StorageHome::cityExpress) {}

// --- The run

int64_t CityExpressModel::PreviewLength() const {
    return HoursIn(RegattaSheets().CityExpressPreheatConfigList.First(),
                   &Config::CityExpressPreheatConfig::PreheatTime);
}

void CityExpressModel::OnSheets() {
    *names = NamePool(RegattaSheets().CityExpressRobotNameConfigList);
}

// The target of the open race and a prize that waits are those of the sheets. If these lack the race, it goes, or their
// last one stands in for it if the boats have set off.
void CityExpressModel::FollowSheets() {
    StorageCityExpressRound* round = CurRound();
    if (!round || round->isFinish) return;
    const auto& races = RegattaSheets().CityExpressRoundConfigList;
    const auto* row = races.Find(round->roundConfigId);
    if (!row && !round->isStart) {
        Storage().cityExpressRoundList.Remove(Storage().currencyRoundIndex);
        Storage().currencyRoundIndex -= 1;
        return;
    }
    if (!row) row = races.end() - 1;
    round->roundConfigId = int{row->Id};
    if (!IsComplete(*round)) {
        round->maxScore = int{row->MaxScore};
        round->score = std::min<int>(round->score, row->MaxScore);
    }
    if (IsComplete(*round)) Arrive(*round);
}

void CityExpressModel::OnScheduled() {
    if (StorageCityExpressRound* round = CurRound()) round->endTime = static_cast<int64_t>(EndTime);
    // The run may go on after its goodbye, and new sheets may have more races.
    if (HasTimeLeft() && !IsAllDone()) Storage().isFinish = false;
    CreateRound();
    if (!ticks.IsRunning()) ticks = Every(this, "UpdateTime", 1, 1, [this] { UpdateAll(); });
}

void CityExpressModel::OnPhaseBegins(EventPhase phase) {
    if (phase == EventPhase::Running) CreateRound();
}

// No boat has sailed since then.
void CityExpressModel::OnProlonged(StorageCityExpress& /*week*/, int64_t lastEnd) {
    StorageCityExpressRound* round = CurRound();
    if (round && round->isStart && !IsComplete(*round))
        round->startTime += Now() - std::max<int64_t>(lastEnd, round->startTime);
}

// Whoever has not reached the target when the run ends gets nothing for that race.
ResList CityExpressModel::Settle(StorageCityExpress& week) {
    ResList owed;
    for (const auto& [number, round] : week.cityExpressRoundList) {
        if (round->isFinish || !IsComplete(*round)) continue;
        for (const ResData& reward : Finish(*round).rewards) owed.push_back(reward);
        *settledRank = round->rank;
    }
    return owed;
}

void CityExpressModel::ShowSettled(const ResList& rewards) {
    if (*settledRank < 1 || !IsOnDevice(UINameConst::UICityExpressReward)) return EventModel::ShowSettled(rewards);
    UIManager::Open<UICityExpressRewardController>({.rank = *settledRank, .paid = rewards});
}

bool CityExpressModel::IsStillNeeded(const StorageCityExpress& week) const {
    return !week.isFinish && !IsLongOver(week) &&
           std::ranges::any_of(week.cityExpressRoundList, [](const auto& round) { return round.value->isStart.Get(); });
}

std::vector<int> CityExpressModel::FinishedRanks(const StorageCityExpress& week) {
    std::vector<int> ranks;
    for (const auto& [number, round] : week.cityExpressRoundList)
        if (round->isFinish) ranks.push_back(CityExpressPlayerSortController(*round).MyRank());
    return ranks;
}

// --- The race

StorageCityExpressRound* CityExpressModel::CurRound() const {
    return Storage().cityExpressRoundList.Get(Storage().currencyRoundIndex).get();
}

bool CityExpressModel::IsRacing() const {
    const StorageCityExpressRound* round = IsRunning() ? CurRound() : nullptr;
    return round && round->isStart && !round->isFinish;
}

bool CityExpressModel::IsAllDone() const {
    const StorageCityExpressRound* round = CurRound();
    return round && round->isFinish &&
           !RegattaSheets().CityExpressRoundConfigList.Find(Storage().currencyRoundIndex + 1);
}

int CityExpressModel::MyRank() const {
    return CurRound() ? CityExpressPlayerSortController(*CurRound()).MyRank() : 0;
}

std::string CityExpressModel::GetRoundString() const {
    return Format("{0}/{1}", CurRound() ? CurRound()->roundConfigId.Get() : 0,
                  RegattaSheets().CityExpressRoundConfigList.Count());
}

Progress CityExpressModel::ToTarget() const {
    return {.have = GetStar(), .need = CurRound() ? CurRound()->maxScore.Get() : 0};
}

bool CityExpressModel::CreateRound() {
    StorageCityExpress& week = Storage();
    const int number = week.currencyRoundIndex + 1;
    const auto* row = RegattaSheets().CityExpressRoundConfigList.Find(number);
    if (!IsRunning() || !row || (CurRound() && !CurRound()->isFinish)) return false;
    auto round = std::make_shared<StorageCityExpressRound>();
    round->roundConfigId = number;
    round->startTime = Now();
    round->endTime = static_cast<int64_t>(EndTime);
    round->maxScore = int{row->MaxScore};
    AddRobots(*round, row->RobotConfigId);
    week.cityExpressRoundList.Add(number, std::move(round));
    week.currencyRoundIndex = number;
    SeenWindows::Forget(UINameConst::UIPopupCityExpressStart);
    return true;
}

// What a robot can do is copied, so new sheets do not change a race under way.
void CityExpressModel::AddRobots(StorageCityExpressRound& round, const std::vector<int>& ids) {
    if (names->Count() < ids.size()) *names = NamePool(RegattaSheets().CityExpressRobotNameConfigList);
    HeadPool heads{RaceHost::Walter};
    for (int id : ids) {
        const Config::CityExpressRobotConfig* row = RegattaSheets().CityExpressRobotConfigList.Find(id);
        if (!row) continue;
        auto robot = std::make_shared<StorageCityExpressRobot>();
        robot->robotConfigId = id;
        robot->playerName = names->Draw();
        robot->avatarIconId = heads.Draw();
        robot->playerName = HeadPool::NameOf(robot->avatarIconId, robot->playerName);
        robot->robotType = int{row->RobotType};
        robot->scoreGrowSpeed = float{row->ScoreGrowSpeed};
        robot->addScoreMinInterval = int{row->AddScoreMinInterval};
        robot->scoreLimit = float{row->ScoreLimit};
        round.robotList.Add(std::move(robot));
    }
}

void CityExpressModel::StartRound() {
    StorageCityExpressRound* round = IsRunning() ? CurRound() : nullptr;
    if (!round || round->isStart) return;
    round->isStart = true;
    round->startTime = Now();
}

void CityExpressModel::AddStar(int count) {
    StorageCityExpressRound* round = IsRacing() ? CurRound() : nullptr;
    if (!round || IsComplete(*round) || count == 0) return;
    round->score = static_cast<int>(std::clamp<int64_t>(int64_t{round->score} + count, 0, round->maxScore));
    round->scoreUpdateTime = static_cast<uint64_t>(Now());
    if (!IsComplete(*round)) return;
    UpdateAll();
    Arrive(*round);
}

void CityExpressModel::UpdateAll() {
    if (IsRacing() && !APIManager::Instance().IsClockInDoubt())
        CityExpressPlayerSortController(*CurRound()).UpdateAll(Now());
}

std::optional<CityExpressPrize> CityExpressModel::CollectRound() {
    if (!IsPrizeWaiting()) return std::nullopt;
    CityExpressPrize prize = Finish(*CurRound());
    UserData::Instance().AddRes(prize.rewards, Info().endReason);
    CreateRound();
    return prize;
}

// --- Windows

void CityExpressModel::TryOpenMain() {
    UIManager& windows = UIManager::Instance();
    if (Phase() == EventPhase::Preview) windows.OpenHomeWindow(UINameConst::UIPopupCityExpressPreview);
    if (!IsRunning() || !CurRound()) return;
    if (IsAllDone())
        UIManager::Open<UIPopupCityExpressEndController>({.ranks = FinishedRanks(), .week = ActivityId});
    else
        windows.OpenHomeWindow(IsRacing() ? UINameConst::UICityExpressMain : UINameConst::UIPopupCityExpressStart);
}

bool CityExpressModel::CanShowPreheatPopupEachDay() {
    return Phase() == EventPhase::Preview && PopUpDaily(coolTimeKey, UINameConst::UIPopupCityExpressPreview);
}

bool CityExpressModel::CanAutoShowStartPopup() {
    if (!IsRunning() || !CurRound() || CurRound()->isStart) return false;
    if (SceneFsm::IsAtHome() && IntroduceEntry("Dc_HomeCityExpress", CityExpressHomeEntrance)) return true;
    return PopUpDaily(std::string(coolTimeKey) + std::to_string(Storage().currencyRoundIndex.Get()),
                      UINameConst::UIPopupCityExpressStart);
}

bool CityExpressModel::CanShowUnCollectRewardsUI() {
    for (const auto& [id, week] : SavedHome().cityExpress) {
        if (HasEnded(*week) && IsStillNeeded(*week) && IsOnDevice(UINameConst::UIPopupCityExpressEnd))
            return UIManager::Open<UIPopupCityExpressEndController>({.ranks = FinishedRanks(*week), .week = id});
    }
    return false;
}

void CityExpressModel::CompletedStorageActivity(std::string_view week) {
    // The server may have prolonged the run while its goodbye was open.
    if (week == ActivityId && IsRunning() && !IsAllDone()) return;
    if (auto record = SavedHome().cityExpress.Get(std::string(week))) record->isFinish = true;
}

// --- Debug options

void CityExpressModel::DebugReset() {
    for (int round = 1; round <= Storage().currencyRoundIndex; ++round)
        ForgetDailyPopUp(std::string(coolTimeKey) + std::to_string(round));
    ForgetDailyPopUp(coolTimeKey);
    RestartRun();
}

}
