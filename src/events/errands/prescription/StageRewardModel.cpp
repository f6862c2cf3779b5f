#include "events/errands/prescription/StageRewardModel.h"

#include <algorithm>
#include <string>

#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/model/SeenWindows.h"
#include "events/kit/model/SheetRows.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

const Config::StageRewardConfigManager& Sheets() {
    return Config::StageRewardConfigManager::Instance();
}

// The record keeps the groups of the rewards and of the tasks.
int GroupIn(const StorageStageReward& record, size_t index) {
    return index < record.groupIds.Count() ? record.groupIds[index] : 0;
}

// A task that nothing counts would hold up all days behind it.
bool IsCounted(const StageRewardModel::TaskRow& task) {
    using enum StageRewardModel::TaskEnum;
    const auto type = StageRewardModel::TaskEnum{int{task.Type}};
    return (type >= OrderType && type <= ChargeType && type != RabbitType) ||
           (type >= CardLevel1Type && type <= CardLevel5Type);
}

const ItemChangeReasonArgs paidByLists{Protocol::ITEM_CHANGE_REASON_STAGEREWARD_GET};

}

StageRewardModel::StageRewardModel()
    : EventModel({.key = "prescription",
                  .type = "OPS_EVENT_TYPE_STAGE_REWARD",
                  .unlock = FuncUnlockType::StageReward,
                  .loadSheets = LoadSheets<Config::StageRewardConfigManager>,
                  .endReason = paidByLists},
                 &StorageHome::stageReward) {}

void StageRewardModel::OnRunBegins(StorageStageReward& record) {
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    if (segment && segment->StageRewardGroup.size() > 1)
        for (size_t i = 0; i < 2; ++i) record.groupIds.Add(segment->StageRewardGroup[i]);
}

void StageRewardModel::FollowSheets() {
    FollowTaken(Storage().getRewardIds, Sheets().StageRewardsList);
}

// New sheets may ask for less than has been ticked off.
void StageRewardModel::OnScheduled() {
    if (!IsPlaying()) return;
    ResList due;
    while (TakeIfDone(Storage(), due)) continue;
    if (!due.empty()) PaidPrize(due, paidByLists).ShowLater();
}

// If the sheets lack the reward at the end, the last list is the end. Better sheets may still come and pay it.
bool StageRewardModel::IsPlaying() const {
    if (!IsRunning() || Storage().isCompletedAllReward || Storage().groupIds.IsEmpty()) return false;
    return RewardOf(Storage(), FinalStage) || CurrentStage() < FinalStage;
}

void StageRewardModel::AddCompletedTask(TaskEnum type, int count) {
    if (!IsPlaying()) return;
    auto& counts = Storage().taskCompletedNum;
    int key = static_cast<int>(type);
    const int before = CountReady();
    counts.Set(key, counts.Get(key) + count);
    if (CountReady() > before) SeenWindows::Forget(UINameConst::UIPopupStageRewards);
}

// --- The lists

// A stage without a reward or without tasks is skipped.
int StageRewardModel::CurrentStage(const StorageStageReward& record) const {
    int stage = 1;
    for (; stage < FinalStage; ++stage) {
        const Config::StageRewards* row = RewardOf(record, stage);
        if (row && !record.getRewardIds.Contains(row->Id) && !TasksOf(record, stage).empty()) break;
    }
    return stage;
}

const Config::StageRewards* StageRewardModel::RewardOf(const StorageStageReward& record, int stage) const {
    const auto& rows = Sheets().StageRewardsList;
    auto row = std::ranges::find_if(rows, [&](const Config::StageRewards& candidate) {
        return candidate.GroupId == GroupIn(record, 0) && candidate.Stage == stage;
    });
    return row == rows.end() ? nullptr : &*row;
}

std::vector<const StageRewardModel::TaskRow*> StageRewardModel::TasksOf(const StorageStageReward& record,
                                                                        int stage) const {
    std::vector<const TaskRow*> tasks;
    for (const TaskRow& task : Sheets().StageRewardTask1List)
        if (task.GroupId == GroupIn(record, 1) && task.Stage == stage && IsCounted(task)) tasks.push_back(&task);
    return tasks;
}

std::vector<const StageRewardModel::TaskRow*> StageRewardModel::GetCurrentStateTask(int stage) const {
    auto place = [this](const TaskRow* task) {
        switch (GetTaskState(*task)) {
            case TaskStateEnum::Receive: return 0;
            case TaskStateEnum::Normal: return 1;
            default: return 2;
        }
    };
    std::vector<const TaskRow*> tasks = TasksOf(Storage(), stage);
    std::ranges::stable_sort(tasks, {}, place);
    return tasks;
}

StageRewardModel::TaskStateEnum StageRewardModel::StateIn(const StorageStageReward& record, const TaskRow& task) {
    if (record.getTaskRewardIds.Contains(task.Id)) return TaskStateEnum::Finish;
    return record.taskCompletedNum.Get(task.Type) >= task.Number ? TaskStateEnum::Receive : TaskStateEnum::Normal;
}

int StageRewardModel::GetCurrentTaskProgress(const TaskRow& task) const {
    return std::clamp<int>(Storage().taskCompletedNum.Get(task.Type), 0, task.Number);
}

int StageRewardModel::GetCurrentRewardProgress(int stage) const {
    return static_cast<int>(std::ranges::count(TasksOf(Storage(), stage), TaskStateEnum::Finish,
                                               [this](const TaskRow* task) { return GetTaskState(*task); }));
}

int StageRewardModel::CountReady() const {
    if (!IsPlaying()) return 0;
    return static_cast<int>(std::ranges::count(TasksOf(Storage(), CurrentStage()), TaskStateEnum::Receive,
                                               [this](const TaskRow* task) { return GetTaskState(*task); }));
}

ResList StageRewardModel::GetCurrentRewards(int stage) const {
    const Config::StageRewards* row = RewardOf(Storage(), stage);
    return row ? ResData::FromLists(row->RewardId, row->RewardNum) : ResList{};
}

bool StageRewardModel::IsGetReward(int stage) const {
    const Config::StageRewards* row = RewardOf(Storage(), stage);
    return row && Storage().getRewardIds.Contains(row->Id);
}

// --- What they pay

bool StageRewardModel::AddRewardTask(const TaskRow& shown, Paid& paid) {
    const TaskRow* row = Sheets().StageRewardTask1List.Find(shown.Id);  // the sheets may have changed since
    if (!IsPlaying() || !row || row->Stage > CurrentStage() || GetTaskState(*row) != TaskStateEnum::Receive)
        return false;
    const TaskRow& task = *row;
    Storage().getTaskRewardIds.Add(task.Id);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_STAGEREWARD_REWARD, std::to_string(task.Id),
                                            std::to_string(task.Stage));
    paid.isStageDone = TakeIfDone(Storage(), paid.stage);
    if (CurrentStage() == FinalStage) TakeIfDone(Storage(), paid.end);
    UserData::Instance().AddRes(paid.stage, paidByLists);
    UserData::Instance().AddRes(paid.end, paidByLists);
    return true;
}

// Marks the current stage as paid if all its tasks are ticked off, and adds its reward, which may be nothing. The last
// one has no tasks, but it is not for those who had none.
bool StageRewardModel::TakeIfDone(StorageStageReward& record, ResList& paid) const {
    const int stage = CurrentStage(record);
    const Config::StageRewards* row = RewardOf(record, stage);
    if (!row || record.getRewardIds.Contains(row->Id)) return false;
    if (stage == FinalStage && record.getRewardIds.IsEmpty()) return false;
    bool isDone = std::ranges::all_of(
        TasksOf(record, stage), [&](const TaskRow* task) { return StateIn(record, *task) == TaskStateEnum::Finish; });
    if (!isDone) return false;
    record.getRewardIds.Add(row->Id);
    if (stage == FinalStage) record.isCompletedAllReward = true;
    const ResList rewards = ResData::FromLists(row->RewardId, row->RewardNum);
    GameBIManager::Instance().SendMergeEvent(rewards, Protocol::MERGE_CHANGE_REASON_STAGE_REWARD_GET);
    paid.insert(paid.end(), rewards.begin(), rewards.end());
    return true;
}

// What is done but not ticked off counts as ticked off.
ResList StageRewardModel::Settle(StorageStageReward& record) {
    ResList owed;
    do {
        for (const TaskRow* task : TasksOf(record, CurrentStage(record)))
            if (StateIn(record, *task) == TaskStateEnum::Receive) record.getTaskRewardIds.Add(task->Id);
    } while (TakeIfDone(record, owed));
    return owed;
}

// --- Windows

void StageRewardModel::OpenStageRewardUI() {
    UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupStageRewards);
}

bool StageRewardModel::CanShowUI() {
    return IsPlaying() && PopUpDaily("stage_reward_cool_time", UINameConst::UIPopupStageRewards);
}

void StageRewardModel::DebugCompleteAllStageReward() {
    StorageStageReward& record = Storage();
    record.getTaskRewardIds.Clear();
    record.getRewardIds.Clear();
    for (int stage = 1; stage <= StageCount; ++stage)
        for (const TaskRow* task : TasksOf(record, stage))
            record.taskCompletedNum.Set(task->Type,
                                        std::max<int>(record.taskCompletedNum.Get(task->Type), task->Number));
}

}
