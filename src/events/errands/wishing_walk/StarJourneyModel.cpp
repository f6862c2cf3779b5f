#include "events/errands/wishing_walk/StarJourneyModel.h"

#include <algorithm>
#include <memory>
#include <string>

#include "common/events/EventEnum.h"
#include "config/RewardLimit.h"
#include "events/errands/wishing_walk/UIPopupStarJourneyController.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/RunSheets.h"
#include "framework/Presence.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/TaskProgress.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "platform/core/Number.h"
#include "platform/time/Timers.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/audio/SoundId.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

using Sheets = Config::StarJourneyConfigManager;

const Config::Table<StarJourneyModel::Stage>& Stages() {
    return Sheets::Instance().StarJourneyStageList;
}

// Holds as long as a copy of it, so that it ends with the flights, however they end.
using BoardLock = std::shared_ptr<const void>;
BoardLock LockBoard() {
    MergeBoard* board = MergeBoard::Of(MergeBoardEnum::Main);
    if (!board) return nullptr;
    board->LockBoard();
    return BoardLock(board, [board = Ref<MergeBoard>(board)](const void*) {
        if (board) board->UnLockBoard();
    });
}

constexpr auto walkReason = Protocol::ITEM_CHANGE_REASON_STAR_JOURNEY_GET;

}

StarJourneyModel::StarJourneyModel()
    : EventModel({.key = "wishing_walk",
                  .type = "OPS_EVENT_TYPE_STAR_JOURNEY",
                  .unlock = FuncUnlockType::StarJourney,
                  .loadSheets = LoadSheets<Sheets>,
                  .endReason = {walkReason}},
                 &StorageHome::starJourney) {}

bool StarJourneyModel::IsCanShowActivity() const {
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    return segment && segment->StarJourney != 0 && IsRunning();
}

void StarJourneyModel::OnRunBegins(StorageStarJourney& record) {
    record.startActivityLevel = ExperenceModel::Instance().GetLevel();
}

// New sheets may ask for fewer stars.
void StarJourneyModel::OnScheduled() {
    if (HasTimeLeft()) NoteStars(Storage());
}

void StarJourneyModel::OnPhaseBegins(EventPhase phase) {
    if (phase == EventPhase::Running) ResetOrderTime();
}

void StarJourneyModel::BringOldSheets() {
    const std::string& text = Storage().configJson;
    if (text.empty() || !RunSheets::Read(Info().key).text.empty()) return;
    RunSheets{Storage().activityId, text}.Write(Info().key);
}

// --- Stages

// The last one comes again and again.
const StarJourneyModel::Stage& StarJourneyModel::StageOf(const StorageStarJourney& record) {
    return Stages()[std::min(static_cast<size_t>(record.stage.Get()), Stages().Count() - 1)];
}

int StarJourneyModel::NeedOf(const StorageStarJourney& record) {
    const int need = StageOf(record).StarNum;
    return need > 0 ? need : Sheets::Instance().LastStarNum();
}

void StarJourneyModel::AddStar(int num) {
    if (!IsRunning()) return;
    StorageStarJourney& record = Storage();
    record.starNum = std::max(0, ToWhole(double(record.starNum) + num));
    record.starTotalNum = std::max(0, ToWhole(double(record.starTotalNum) + num));
    NoteStars(record);
    if (num != 0) taskProgress.Post(TaskType::GetStar, 1, num);
}

// What lies behind a gate is drawn when it opens, so that the end of the run pays the same.
void StarJourneyModel::NoteStars(StorageStarJourney& record) {
    const bool isComplete = record.starNum >= NeedOf(record), wasComplete = record.isGetEndReward;
    record.isGetEndReward = isComplete;
    if (isComplete != wasComplete) DrawPrize(record);
}

void StarJourneyModel::DrawPrize(StorageStarJourney& record) {
    record.rewardId.Clear();
    if (record.isGetEndReward) record.rewardId.AddRange(RandomCreateMergeItem(StageOf(record)));
}

// Moves on to the next stage, and returns the items that lie behind the gate. Stars that are over count there.
std::vector<int> StarJourneyModel::TakeStage(StorageStarJourney& record) {
    if (record.rewardId.IsEmpty()) DrawPrize(record);  // other versions draw it only now
    const std::vector<int> items = record.rewardId.Copy();
    record.starNum = std::max(0, record.starNum - NeedOf(record));
    if (std::cmp_less(record.stage + 1, Stages().Count())) ++record.stage;
    record.isGetEndReward = false;
    NoteStars(record);
    record.taskCompletedNumDic.Clear();
    record.taskStarNumDic.Clear();
    record.taskDiscountShowDic.Clear();
    record.taskDiscountBuyDic.Clear();
    record.buyOrderList.Clear();
    if (items.empty()) return items;
    ++record.rewardTotalNum;
    GameBIManager& analytics = GameBIManager::Instance();
    analytics.SendGameEvent(Protocol::GAME_EVENT_STAR_JOURNEY_GET_REWARD, std::to_string(record.rewardTotalNum));
    for (int item : items)
        analytics.SendMergeEvent({.MergeEventType = Protocol::MERGE_CHANGE_REASON_STAR_JOURNEY_GET_REWARD,
                                  .itemAId = item,
                                  .isChange = true,
                                  .data1 = "1"});
    return items;
}

// The board cannot be touched until the last item has landed on it.
bool StarJourneyModel::UseStar(Vec3 from) {
    constexpr float seconds = 1, gap = 0.1f, beforeSound = 0.2f;
    if (!IsRunning() || !CanShowGetReward()) return false;
    FlyObjectManager& flights = FlyObjectManager::Instance();
    const BoardLock lock = LockBoard();
    float delay = 0;
    for (int item : TakeStage(Storage())) {
        if (!flights.FlyObjectToBoard(item, from, seconds, delay, {&flights, [lock] {}})) {
            UserData::Instance().AddRes(item, 1, {walkReason});
            flights.FlyToItemTarget({item, 1}, from, {.delay = delay, .time = seconds, .showEffect = true});
        }
        After(Presence::Owner(), delay + beforeSound, [] { AudioManager::PlaySound(SoundId::Produce); });
        delay += gap;
    }
    ResetOrderTime();
    return true;
}

// Whatever the stars have paid for is the player's, also at the end. A slip in a sheet may have brought millions.
ResList StarJourneyModel::Settle(StorageStarJourney& record) {
    constexpr int mostGates = Config::RewardLimit::MostPieces;
    ResList rewards;
    for (int gate = 0; record.isGetEndReward; ++gate) {
        if (gate == mostGates) record.starNum = NeedOf(record);  // this is the last one
        for (int item : TakeStage(record)) rewards.push_back({item, 1});
    }
    return rewards;
}

void StarJourneyModel::ShowSettled(const ResList& rewards) {
    if (IsOnDevice(UINameConst::UIPopupStarJourney))
        UIManager::Open<UIPopupStarJourneyController>({.paid = rewards});
    else
        CommonRewardManager::Instance().PopCommonReward(rewards, Grant::AlreadyDone,
                                                        {Protocol::ITEM_CHANGE_REASON_STAR_JOURNEY_GET});
}

// --- Windows

void StarJourneyModel::OpenStarJourneyPanel() {
    UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupStarJourney);
}

bool StarJourneyModel::CanShowJoin() {
    return IsCanShowActivity() && PopUpOnce(Storage().isJoin, UINameConst::UIPopupStarJourney);
}

}
