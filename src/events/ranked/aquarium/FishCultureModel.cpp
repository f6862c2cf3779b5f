#include "events/ranked/aquarium/FishCultureModel.h"

#include <algorithm>

#include "events/kit/guides/EventGuide.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/PhaseLength.h"
#include "events/kit/model/SheetRows.h"
#include "events/kit/model/Uncollected.h"
#include "events/kit/views/EventIcon.h"
#include "events/ranked/aquarium/FishCultureEvents.h"
#include "liveops/groups/AdTables.h"
#include "platform/data/Json.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/popups/Unasked.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

using FishSheets = Config::FishCultureConfigManager;
constexpr std::string_view announced = "FishCulturePreheat";

auto LivesIn(const StorageFishCulture& tank) {
    return [&tank](const FishCultureModel::Fish* fish) { return tank.collectList.Contains(fish->Id); };
}

}

FishCultureModel::FishCultureModel()
    : EventModel({.key = "aquarium",
                  .type = "OPS_EVENT_TYPE_FISH_CULTURE",
                  .unlock = FuncUnlockType::FishCulture,
                  .loadSheets = LoadSheets<FishSheets>,
                  .endReason = Protocol::ITEM_CHANGE_REASON_FISH_CULTURE_GET,
                  .group = &Ad::Common::FishCultureGroupId},
                 &StorageHome::fishCulture),
      leaderBoard({.keyWord = "FishCultureLeaderBoard",
                   .window = UINameConst::UIFishCultureBoardMain,
                   .storage = &StorageHome::fishCultureLeaderBoard,
                   .reason = Protocol::ITEM_CHANGE_REASON_FISH_CULTURE_LEADER_BOARD_GET,
                   .finishEvent = Protocol::GAME_EVENT_FISH_CULTURE_LEADER_BOARD}) {}

// --- The run

int64_t FishCultureModel::PreviewLength() const {
    return HoursIn(FishSheets::Instance().GlobalList.First(), &Config::FishCultureGlobalConfig::PreheatTime);
}

int64_t FishCultureModel::FarewellLength() const {
    return HoursIn(FishSheets::Instance().GlobalList.First(), &Config::FishCultureGlobalConfig::PreEndTime);
}

void FishCultureModel::OnRunBegins(Record& record) {
    record.payLevelGroup = PlayerGroup(/*withoutSegment=*/0);
}

void FishCultureModel::OnScheduled() {
    const FishSheets& sheets = FishSheets::Instance();
    std::vector<Config::FishCultureLeaderBoardRewardConfig> rewards;
    for (const auto* row :
         RowsOfGroup(sheets.LeaderBoardRewardList, &Config::FishCultureLeaderBoardRewardConfig::PayLevelGroup,
                     {Storage().payLevelGroup, 0}))
        rewards.push_back(*row);
    LeaderBoardSetup setup(*this, {});
    setup.jsonRewardConfig = WriteJson(rewards);  // with the group
    setup.startTime = PreviewEnd();
    setup.endTime = FarewellStart();
    setup.maxPlayerCount = sheets.GlobalList[0].MaxPlayerCount;
    setup.leastStarCount = sheets.GlobalList[0].LeastEnterBoardScore;
    setup.initStartCount = Storage().totalScore;
    leaderBoard.BeginRun(setup);
    if (HasTimeLeft()) NoteAffordable();  // new sheets may have other prices
}

// The ranking ends with the farewell's beginning. Whoever comes later is told by the pop-up queue.
void FishCultureModel::OnPhaseBegins(EventPhase phase) {
    if (phase == EventPhase::Running) Storage().isEnd = false;  // a prolonged run ends once more
    if (phase == EventPhase::Farewell && HasAttended(ActivityId)) TellEnd();
}

ResList FishCultureModel::Settle(Record& record) {
    while (const Fish* next = NextFishOf(record)) {
        if (record.curScore < next->Price) break;
        LetIn(*next, record);
    }
    return Uncollected::TakeAll(record.unCollectRewards);
}

// --- Shells

void FishCultureModel::AddScore(int change, const std::string& reason) {
    Record& record = Storage();
    auto sum = [](int score, int more) {
        return static_cast<int>(std::clamp<int64_t>(int64_t{score} + more, 0, INT32_MAX));
    };
    const int before = record.curScore;
    record.curScore = sum(before, change);
    NoteAffordable();
    if (change > 0) {
        record.totalScore = sum(record.totalScore, change);
        if (LeaderBoardRecord board = Board()) CommonLeaderBoardUtils::CollectStarFishCulture(board, change);
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FISH_CULTURE_RADISH_CHANGE, std::to_string(change),
                                                std::to_string(record.curScore), reason);
    }
    EventEnum::FishCultureScoreChange.Raise(before, record.curScore);
}

// --- The fish

// A fish that new sheets have put in front of those that have moved in comes after them.
std::vector<const FishCultureModel::Fish*> FishCultureModel::FishOf(const Record& record) {
    std::vector<const Fish*> fish =
        RowsOfGroup(FishSheets::Instance().RewardList, &Fish::PayLevelGroup, {record.payLevelGroup, 0});
    std::ranges::stable_partition(fish, LivesIn(record));
    return fish;
}

int FishCultureModel::CountBought() const {
    return static_cast<int>(std::ranges::count_if(AllFish(), LivesIn(Storage())));
}

const FishCultureModel::Fish* FishCultureModel::NextFishOf(const Record& record) {
    const std::vector<const Fish*> fish = FishOf(record);
    const auto next = std::ranges::find_if_not(fish, LivesIn(record));
    return next == fish.end() ? nullptr : *next;
}

bool FishCultureModel::CanBuy() const {
    const Fish* next = GetNextFish();
    return next && GetScore() >= next->Price;
}

Progress FishCultureModel::ToNextFish() const {
    const Fish* next = GetNextFish();
    return {.have = GetScore(), .need = next ? int{next->Price} : 0};
}

FishCultureModel::ActivityStatus FishCultureModel::GetActivityStatus() const {
    using enum ActivityStatus;
    if (Storage().isFinish) return Completed;
    if (Storage().totalScore > 0) return Incomplete;
    return Storage().activityId.Get().empty() ? None : NotParticipated;
}

PaidPrize FishCultureModel::BuyFish() {
    const Fish& fish = *GetNextFish();
    const int before = GetScore();
    const ResList rent = LetIn(fish, Storage());
    NoteAffordable();
    PaidPrize prize(rent, Info().endReason);
    EventEnum::FishCultureScoreChange.Raise(before, GetScore());
    EventEnum::FishCultureGetNewFish.Raise(fish.Id);
    return prize;
}

// Returns what the fish pays; the caller grants it in the same step.
ResList FishCultureModel::LetIn(const Fish& fish, Record& record) {
    const std::string id = std::to_string(fish.Id);
    record.curScore -= fish.Price;
    record.collectList.Add(fish.Id);
    record.isFinish = !NextFishOf(record);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FISH_CULTURE_RADISH_EXCHANGE, id, id,
                                            std::to_string(record.curScore));
    return ResData::FromLists(fish.RewardId, fish.RewardNum);
}

// The record thus knows what it owes, even when the sheets of its run are gone.
void FishCultureModel::NoteAffordable() {
    Record& record = Storage();
    record.unCollectRewards.Clear();
    int shells = record.curScore;
    const std::vector<const Fish*> fish = AllFish();
    for (auto i = static_cast<size_t>(CountBought()); i < fish.size() && shells >= fish[i]->Price; ++i) {
        shells -= fish[i]->Price;
        Uncollected::Add(record.unCollectRewards, ResData::FromLists(fish[i]->RewardId, fish[i]->RewardNum));
    }
}

// --- Windows and icons

void FishCultureModel::Open() {
    if (IsAvailable())
        UIManager::Instance().OpenHomeWindow(Phase() == EventPhase::Preview ? UINameConst::UIPopupFishCulturePreview
                                                                            : UINameConst::UIFishCultureMain);
}

bool FishCultureModel::CanShowPreheatPopupEachDay() {
    return Phase() == EventPhase::Preview && PopUpDaily(announced, UINameConst::UIPopupFishCulturePreview);
}

bool FishCultureModel::CanShowStartPopup() {
    return IsRunning() && PopUpOnce(Storage().isStart, UINameConst::UIFishCultureMain);
}

bool FishCultureModel::CanShowFinishPopup() {
    return Phase() == EventPhase::Farewell && IsEndCertain() && Storage().isStart &&
           PopUpOnce(Storage().isEnd, UINameConst::UIFishCultureMain);
}

bool FishCultureModel::TimeCheckGetReward() {
    return IsRunning() && CanBuy() && MayOpen(Unasked::News) &&
           UIManager::Instance().OpenHomeWindow(UINameConst::UIFishCultureMain);
}

bool FishCultureModel::CanShowGuide() const {
    return IsRunning() && !Storage().isStart &&
           IntroduceEntry(EventIcon::KeyInSight("Dc_GameFishCulture", "Dc_HomeFishCulture"), FishCultureEntrance);
}

// --- For the debug options

void FishCultureModel::Clear() {
    leaderBoard.ForgetRecords();
    ForgetDailyPopUp(announced);
    RestartRun();
}

void FishCultureModel::BeginFarewell() {
    SetTempEndTime(static_cast<int>(FarewellLength() / 1000));
}

}
