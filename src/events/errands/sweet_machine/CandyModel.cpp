#include "events/errands/sweet_machine/CandyModel.h"

#include <algorithm>
#include <string>

#include "common/random/Choice.h"
#include "events/kit/guides/EventGuide.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/SheetRows.h"
#include "events/kit/views/EventIcon.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/rewards/FlyObjectManager.h"
#include "liveops/groups/AdTables.h"
#include "platform/core/Random.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

const Config::CandyConfigManager& Sheets() {
    return Config::CandyConfigManager::Instance();
}

const ItemChangeReasonArgs fromMachine{Protocol::ITEM_CHANGE_REASON_CANDY_SCORE_GET};

}

CandyModel::CandyModel()
    : EventModel({.key = "sweet_machine",
                  .type = "OPS_EVENT_TYPE_CANDY",
                  .unlock = FuncUnlockType::Candy,
                  .loadSheets = LoadSheets<Config::CandyConfigManager>,
                  .endReason = fromMachine,
                  .group = &Ad::Common::CandyGroupId},
                 &StorageHome::candy) {}

// The first turn of all is free.
void CandyModel::OnRunBegins(StorageCandy& record) {
    record.payLevelGroup = PlayerGroup();
    if (!GuideSubSystem::Instance().HasLearned(CandyPlay)) record.curScore = 1;
    BeginRound(record);
}

// New sheets may ask for less than has fallen out of the round.
void CandyModel::OnScheduled() {
    StorageCandy& record = Storage();
    if (!RoundOf(record)) BeginRound(record);
    if (!IsRunning()) return;
    ResList due = TakeFullCards(record);
    CheckEnd(record);
    if (!due.empty()) PaidPrize(due, fromMachine).ShowLater();
}

ResList CandyModel::Settle(StorageCandy& record) {
    return TakeFullCards(record);
}

// --- Hearts

const Config::CandyConfig* CandyModel::Prices() const {
    const auto rows = RowsOfGroup(Sheets().CandyConfigList, &Config::CandyConfig::GroupId, {Storage().payLevelGroup});
    return rows.empty() ? nullptr : rows.front();
}

EnergyMeter CandyModel::Meter() const {
    const Config::CandyConfig* row = Prices();
    return {Storage().currentEnergy,
            row ? EnergyMeter::PriceAfter(Storage().totalScore, row->CreateRound, row->CreatePrice) : 0};
}

void CandyModel::AddEnergy(const EnergyTap& tap) {
    if (!IsRunning() || !Meter().Fill(tap)) return;
    UserData::Instance().AddRes(UserData::CandyScore, 1, fromMachine);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_CANDY_SCORE, std::to_string(Storage().totalScore));
    FlyObjectManager::Instance().FlyCurrency({UserData::CandyScore, 1}, tap.position, {.showEffect = true});
}

void CandyModel::AddScore(int hearts) {
    if (!IsRunning()) return;
    Storage().totalScore += std::max(hearts, 0);
    Storage().curScore = std::max(Storage().curScore + hearts, 0);
}

bool CandyModel::CanTurn() const {
    const Config::CandyConfig* row = Prices();
    return IsRunning() && row && Storage().curScore >= row->ConsumeNum && GetCurrentRandomGroup();
}

// --- Turns

std::optional<CandyModel::Turn> CandyModel::LuckyDraw() {
    if (!CanTurn()) return {};
    StorageCandy& record = Storage();
    const Round& round = *GetCurrentRandomGroup();
    const int position = PickPosition(round);
    if (position < 0) return {};
    record.curScore -= Prices()->ConsumeNum;
    record.drawNum += 1;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_CANDY_ROUND, std::to_string(GetCurrentRound()),
                                            std::to_string(record.drawNum));
    record.hasRandomIndex.Add(position);
    Turn turn{.sweets = SweetsAt(round, position)};
    for (int sweet : turn.sweets) record.candyNums.Set(sweet, record.candyNums.Get(sweet) + 1);
    turn.won = TakeFullCards(record);
    turn.endsRound = CheckEnd(record);
    if (!turn.won.empty()) turn.prize.emplace(turn.won, fromMachine);
    StorageManager::Instance().SaveToLocal();  // a kill must not take back what the player has seen
    return turn;
}

// Until the player has learned about the cards, no turn fills one by itself.
int CandyModel::PickPosition(const Round& round) const {
    std::vector<int> left;
    for (int i = 0; i < static_cast<int>(round.OutputId.size()); ++i)
        if (!Storage().hasRandomIndex.Contains(i)) left.push_back(i);
    if (left.empty()) return -1;
    if (!GuideSubSystem::Instance().isFinished(CandyInfo))
        for (int position : left) {
            const std::vector<int> sweets = SweetsAt(round, position);
            if (std::ranges::count(sweets, sweets.front()) < std::ssize(sweets)) return position;
        }
    return IListExtensions::RandomPickOne(left);
}

std::vector<int> CandyModel::SweetsAt(const Round& round, int position) {
    std::vector<int> sweets;
    for (const Config::CandyRandomOutputConfig& output : Sheets().CandyRandomOutputConfigList)
        if (output.Id == round.OutputId[static_cast<size_t>(position)]) {
            for (int candy : output.OutputId) sweets.push_back(GetRewardId(candy));
            break;
        }
    return sweets;
}

// Marks what is full as paid, in the order in which the kinds first came.
ResList CandyModel::TakeFullCards(StorageCandy& record) {
    ResList won;
    for (const auto& [sweet, count] : record.candyNums.Copy()) {
        const Card card = CardOf(record, sweet);
        const int times = std::min(count / SweetsOfCard, card.left);
        if (times < 1) continue;
        record.candyNums.Set(sweet, count - times * SweetsOfCard);
        record.recordRewards.Set(sweet, record.recordRewards.Get(sweet) + times);
        won.push_back({card.prize, times});
    }
    if (!won.empty()) GameBIManager::Instance().SendMergeEvent(won, Protocol::MERGE_CHANGE_REASON_CANDY_GET);
    return won;
}

// --- Rounds

std::vector<const CandyModel::Round*> CandyModel::RoundsOf(const StorageCandy& record) {
    return RowsOfGroup(Sheets().CandyRandomGroupConfigList, &Round::GroupId, {record.payLevelGroup});
}

const CandyModel::Round* CandyModel::RoundOf(const StorageCandy& record) {
    for (const Round* round : RoundsOf(record))
        if (round->Id == record.randomGroupId) return round;
    return nullptr;
}

bool CandyModel::CheckEnd(StorageCandy& record) {
    const Round* round = RoundOf(record);
    if (!round || record.hasRandomIndex.Count() < round->OutputId.size()) return false;
    record.roundIndex += 1;
    BeginRound(record);
    return true;
}

void CandyModel::BeginRound(StorageCandy& record) {
    record.recordRewards.Clear();
    record.hasRandomIndex.Clear();
    record.candyNums.Clear();
    const std::vector<const Round*> rounds = RoundsOf(record);
    record.randomGroupId = rounds.empty() ? 0 : int{IListExtensions::RandomPickOne(rounds)->Id};
}

void CandyModel::DebugSetRound(int randomGroupId) {
    RestartRun();
    Storage().randomGroupId = randomGroupId;
    InitServerDataFinish();  // begins another round if the sheets have no such one
}

// --- Cards

int CandyModel::GetRewardId(int candyId) {
    for (const Config::CandyRewadId& candy : Sheets().CandyRewadIdList)
        if (candy.Id == candyId) return candy.ResId;
    return 0;
}

CandyModel::Card CandyModel::CardOf(const StorageCandy& record, int sweet) {
    const Round* round = RoundOf(record);
    if (!round || sweet < UserData::Candy1 || sweet > UserData::Candy4) return {};
    const Config::Ints& card = *round->Cards()[static_cast<size_t>(sweet - UserData::Candy1)];
    return {card[0], std::max(card[1] - record.recordRewards.Get(sweet), 0)};
}

int CandyModel::GetCandyNum(int sweet) const {
    return GetCardReward(sweet) < 1 ? SweetsOfCard : Storage().candyNums.Get(sweet);
}

// --- Pop-ups

void CandyModel::OpenMainPopup() const {
    if (IsRunning()) UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupCandyMain);
}

bool CandyModel::CanShowGuide() const {
    return IsRunning() && IntroduceEntry(EventIcon::KeyInSight("Dc_GameCandy", "Dc_HomeCandy"), CandyEntrance);
}

bool CandyModel::CanShowPopupEachDay() {
    return IsRunning() && PopUpDaily("candyCoolTime", UINameConst::UIPopupCandyMain);
}

}
