#include "events/passes/BattlePassTaskModel.h"

#include <algorithm>

#include "common/random/Shuffles.h"
#include "common/time/Calendar.h"
#include "common/time/TimeTexts.h"
#include "events/passes/BattlePassModel.h"
#include "platform/core/Random.h"
#include "sdk/api/APIManager.h"
#include "sdk/api/ServerDay.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

constexpr int hardestDaily = 3, hardestServe = 6, challenge = 9, repeated = 100;  // difficulties
constexpr int challenges = 2;

using Row = TableBattlePassTask;
using Rows = std::vector<const Row*>;

// Takes a row out of the list. Returns null if it is empty.
const Row* Draw(Rows& rows) {
    if (rows.empty()) return nullptr;
    auto place = static_cast<size_t>(Random::Shared().Int(0, static_cast<int>(rows.size())));
    const Row* row = rows[place];
    rows.erase(rows.begin() + static_cast<std::ptrdiff_t>(place));
    return row;
}

void Add(StorageBattlePassTaskData& tasks, const Row* row) {
    if (!row) return;
    auto task = std::make_shared<StorageBattlePassTaskInfo>();
    task->id = row->id;
    tasks.taskInfos.Add(std::move(task));
}

void Report(Protocol::GameEventType event, int data1, const std::string& data2 = "") {
    GameBIManager::Instance().SendGameEvent(event, std::to_string(data1), data2);
}

int64_t NextMidnight() {
    return CommonUtils::GetTomorrowTimestamp(APIManager::Now());
}

}

StorageBattlePassTask& BattlePassTaskModel::Storage() const {
    return *season.Storage().battlePassTask;
}

const TableBattlePassTask* BattlePassTaskModel::GetTaskConfig(int id) const {
    return season.Sheets().Tasks.Find(id);
}

// --- The day

// Sheets that take the place of the built-in ones during a season may have none of the day's tasks.
void BattlePassTaskModel::InitTask() {
    if (Storage().refreshTime.Get() > 0 && !drawn.empty()) return;
    if (Storage().refreshTime.Get() == 0) {
        Storage().refreshTime = NextMidnight();
        Storage().getRewardTime = Storage().refreshTime;
    }
    DrawAll();
}

bool BattlePassTaskModel::IsRefreshDue() const {
    const int64_t endOfDay = Storage().refreshTime * 1000;
    return season.IsRunning() && !ServerDay::IsToday(endOfDay - 1);
}

bool BattlePassTaskModel::HasBegunTask() const {
    const StorageBattlePassTask& tasks = Storage();
    auto isBegun = [](const auto& task) { return !task->isComplete && task->totalNum > 0; };
    return std::ranges::any_of(tasks.dailyTask->taskInfos, isBegun) ||
           std::ranges::any_of(tasks.challengeTask->taskInfos, isBegun) ||
           std::ranges::any_of(tasks.fixationTask->taskInfos, [](const auto& task) { return task->totalNum > 0; });
}

void BattlePassTaskModel::Refresh() {
    if (!season.IsRunning()) return;
    Storage().refreshTime = NextMidnight();
    if (Storage().completeDatas.IsEmpty()) Storage().getRewardTime = Storage().refreshTime;
    DrawAll();
    season.Edition().bus.refresh.Post(season.Edition().number);
}

std::string BattlePassTaskModel::GetActiveTime() const {
    const int64_t left = std::min(Storage().refreshTime * 1000 - APIManager::Now(), season.PhaseTimeLeft());
    return season.IsRunning() && left >= 0 ? CommonUtils::FormatLongToTimeStr(left) : "00:00";
}

bool BattlePassTaskModel::IsNextDayComing() const {
    return season.IsRunning() && !IsRefreshDue() && Storage().refreshTime * 1000 < static_cast<int64_t>(season.EndTime);
}

void BattlePassTaskModel::DrawAll() {
    Refresh_Daily();
    Refresh_Challenge();
    Refresh_Fixation();
    FollowSheets();
}

// One task for each type and difficulty that the sheet has, by type in the order of the sheet.
std::vector<BattlePassTaskModel::DailyKind> BattlePassTaskModel::DailyKinds() const {
    const Config::Table<Row>& all = season.Sheets().Tasks;
    std::vector<TaskType> types;
    for (const Row& row : all)
        if (row.difficulty <= hardestServe && !std::ranges::count(types, TaskType{row.type})) types.push_back(row.type);
    std::vector<DailyKind> kinds;
    for (TaskType type : types) {
        const int hardest = type == TaskType::Serve ? hardestServe : hardestDaily;
        for (int difficulty = 1; difficulty <= hardest; ++difficulty)
            if (!RowsOf({type, difficulty}).empty()) kinds.push_back({type, difficulty});
    }
    return kinds;
}

Rows BattlePassTaskModel::RowsOf(const DailyKind& kind) const {
    return season.Sheets().Tasks.Where(
        [&kind](const Row& row) { return row.type == kind.type && row.difficulty == kind.difficulty; });
}

// All tasks of spending ask for the same resource, which the first of them chooses.
const Row* BattlePassTaskModel::DrawDaily(const DailyKind& kind, int& resource) const {
    Rows rows = RowsOf(kind);
    if (kind.type == TaskType::Consume) {
        if (resource == 0) resource = IListExtensions::RandomElement(rows)->mergeid;
        std::erase_if(rows, [&](const Row* row) { return row->mergeid != resource; });
    }
    return Draw(rows);
}

void BattlePassTaskModel::Refresh_Daily() {
    Storage().dailyTask->taskInfos.Clear();
    int resource = 0;
    for (const DailyKind& kind : DailyKinds()) Add(*Storage().dailyTask, DrawDaily(kind, resource));
}

void BattlePassTaskModel::Refresh_Challenge() {
    Rows rows = season.Sheets().Tasks.Where([](const Row& row) { return row.difficulty == challenge; });
    Storage().challengeTask->taskInfos.Clear();
    for (int i = 0; i < challenges; ++i) Add(*Storage().challengeTask, Draw(rows));
}

void BattlePassTaskModel::Refresh_Fixation() {
    Rows rows = season.Sheets().Tasks.Where([](const Row& row) { return row.difficulty == repeated; });
    Storage().fixationTask->taskInfos.Clear();
    if (!rows.empty()) Add(*Storage().fixationTask, rows.front());
}

// --- Progress

// The game tells of every cell that changes, and most of that concerns no task.
void BattlePassTaskModel::FollowSheets() {
    drawn.clear();
    const StorageBattlePassTask& tasks = Storage();
    for (const StorageBattlePassTaskData* list : {&*tasks.dailyTask, &*tasks.challengeTask, &*tasks.fixationTask})
        for (const auto& task : list->taskInfos)
            if (const Row* row = GetTaskConfig(task->id)) drawn.push_back(row);
}

void BattlePassTaskModel::TaskRefresh(TaskType kind, int id, int count) {
    if (std::ranges::none_of(drawn, [&](const Row* row) { return row->AsksFor(kind, id); })) return;
    if (!season.IsRunning()) return;
    const StorageBattlePassTask& tasks = Storage();
    for (const auto& task : tasks.fixationTask->taskInfos) Advance(*task, kind, id, count, Notice::Show);

    Notice notice = Notice::Show;  // only the first open task tells of its progress
    const auto& daily = tasks.dailyTask->taskInfos;
    for (const auto& task : daily) {
        if (!IsOpen(*task)) continue;
        bool isDone = Advance(*task, kind, id, count, notice);
        notice = Notice::Silent;
        if (isDone && task == daily[daily.Count() - 1] && !tasks.challengeTask->taskInfos.IsEmpty())
            Report(Protocol::GAME_EVENT_BP_HARDTASK_POP, tasks.challengeTask->taskInfos[0]->id);
    }
    if (notice == Notice::Silent) return;  // the challenges open with the next deed
    for (const auto& task : tasks.challengeTask->taskInfos) {
        if (!IsOpen(*task)) continue;
        Advance(*task, kind, id, count, Notice::Show);
        break;
    }
}

// Returns whether this finished the task.
bool BattlePassTaskModel::Advance(Info& task, TaskType kind, int id, int count, Notice notice) {
    const Row* row = GetTaskConfig(task.id);
    if (!row || !row->AsksFor(kind, id)) return false;
    const bool isDeed = kind == TaskType::Serve || kind == TaskType::MergerNum || kind == TaskType::MergerItem;
    task.totalNum += isDeed ? 1 : count;
    task.isComplete = task.totalNum >= row->number;
    if (notice == Notice::Show)
        season.Edition().bus.taskComplete.Post(row->id, task.totalNum, row->number, count, season.Edition().number);
    if (task.isComplete) Finish(task, *row);
    return task.isComplete;
}

void BattlePassTaskModel::Finish(Info& task, const Row& row) {
    task.isComplete = true;
    if (row.difficulty == repeated) task.totalNum -= int{row.number};  // the surplus counts for the next time
    ++task.completeNum;
    AddCompleteData(row.id);
    Report(Protocol::GAME_EVENT_BP_TASK_FINISH, row.id, std::to_string(task.totalNum));
}

// The task that repeats looks at its surplus with the next deed.
void BattlePassTaskModel::FinishReached() {
    if (!season.IsRunning()) return;
    const StorageBattlePassTask& tasks = Storage();
    for (const StorageBattlePassTaskData* list : {&*tasks.dailyTask, &*tasks.challengeTask})
        for (const auto& task : list->taskInfos)
            if (const Row* row = GetTaskConfig(task->id); row && !task->isComplete && task->totalNum >= row->number)
                Finish(*task, *row);
}

// --- Finished tasks

// The points are noted at once: a later season can have other tasks.
void BattlePassTaskModel::AddCompleteData(int id) {
    StorageBattlePassTask& tasks = Storage();
    const Row* row = GetTaskConfig(id);
    tasks.completeScore = Waiting(tasks) + (row ? int{row->reward} : 0);
    tasks.completeDatas.Set(id, tasks.completeDatas.Get(id) + 1);
}

bool BattlePassTaskModel::IsCompleteDailyTask(int taskId) const {
    return std::ranges::any_of(Storage().dailyTask->taskInfos,
                               [&](const auto& task) { return task->id == taskId && task->isComplete; });
}

bool BattlePassTaskModel::IsGone(const Info& task) const {
    return (task.isComplete && task.isShow) || !GetTaskConfig(task.id);
}

int BattlePassTaskModel::Waiting(const StorageBattlePassTask& tasks) const {
    int points = tasks.completeScore;
    if (points > 0) return points;
    for (const auto& [id, times] : tasks.completeDatas)
        if (const Row* row = GetTaskConfig(id)) points += row->reward * times;
    return points;
}

int BattlePassTaskModel::Collect() {
    if (!season.IsRunning() || Storage().completeDatas.IsEmpty()) return 0;
    int points = season.MultipleScore(Waiting(Storage()));
    season.AddScore(points);
    MarkCollected(Storage());
    return points;
}

void BattlePassTaskModel::MarkCollected(StorageBattlePassTask& tasks) {
    tasks.getRewardTime = tasks.refreshTime;
    tasks.completeDatas.Clear();
    tasks.completeScore = 0;
    for (const auto& task : tasks.fixationTask->taskInfos) {
        task->isComplete = task->isShow = false;
        task->completeNum = 0;
    }
    for (const StorageBattlePassTaskData* list : {&*tasks.dailyTask, &*tasks.challengeTask})
        for (const auto& task : list->taskInfos)
            if (task->isComplete) task->isShow = true;
}

const TableBattlePassTask* BattlePassTaskModel::NextTask() const {
    const StorageBattlePassTask& tasks = Storage();
    for (const StorageBattlePassTaskData* list : {&*tasks.dailyTask, &*tasks.challengeTask, &*tasks.fixationTask})
        for (const auto& task : list->taskInfos)
            if (IsOpen(*task) || list == &*tasks.fixationTask) return GetTaskConfig(task->id);
    return nullptr;
}

// --- For the debug options

void BattlePassTaskModel::CompleteAll() {
    constexpr int plenty = 1000;
    const StorageBattlePassTask& tasks = Storage();
    for (const StorageBattlePassTaskData* list : {&*tasks.challengeTask, &*tasks.fixationTask, &*tasks.dailyTask})
        for (const auto& task : list->taskInfos) {
            AddCompleteData(task->id);
            task->isComplete = true;
            task->totalNum = plenty;
        }
}

}
