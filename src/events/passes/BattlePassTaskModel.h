#pragma once
// The tasks of one season. A draw brings daily tasks, two challenges that open one after the other once all daily tasks
// are done, and one task that repeats. Finished tasks wait in `completeDatas` until the player has seen them; Collect
// then turns them into points. A new day begins at midnight UTC, and the player meets its tasks at the next look.
#include <cstdint>
#include <string>
#include <vector>

#include "events/passes/PassSheets.h"
#include "game/economy/TaskProgress.h"
#include "sdk/storage/records/BattlePass.h"

namespace Game {

class BattlePassModel;

class BattlePassTaskModel : public Object {
public:
    explicit BattlePassTaskModel(BattlePassModel& season) : season(season) {}

    StorageBattlePassTask& Storage() const;
    const TableBattlePassTask* GetTaskConfig(int id) const;  // null if the sheet lacks it

    // --- The day

    bool IsRefreshDue() const;          // midnight has passed since the last draw
    bool HasBegunTask() const;          // a draw would take away what the player has done for it
    void Refresh();                     // draws the new day's tasks; what was finished still waits
    std::string GetActiveTime() const;  // until the next midnight or the season's end
    bool IsNextDayComing() const;       // the season outlasts that, and today's tasks are drawn

    // --- Finished tasks

    int GetCompleteNum() const { return static_cast<int>(Storage().completeDatas.Count()); }  // different tasks
    bool IsCompleteDailyTask(int taskId) const;
    // Whether the tasks that wait were finished before the last draw.
    bool AreFromEarlierDay() const { return Storage().refreshTime.Get() != Storage().getRewardTime.Get(); }
    // Pays all that wait and returns the points that the season has gained, with the bonus of the bought tier. When the
    // season is over it returns 0 and they go on waiting: the settlement pays them.
    int Collect();
    // Its points are collected, or new sheets have left it out before its day is over.
    bool IsGone(const StorageBattlePassTaskInfo& task) const;

    // --- Called by the model

    void InitTask();  // draws the first tasks of a season
    void FollowSheets();
    void FinishReached();                                   // New sheets may ask for less than is done already.
    void TaskRefresh(TaskType kind, int id, int count);     // the player did something
    int Waiting(const StorageBattlePassTask& tasks) const;  // points, without the bonus
    static void MarkCollected(StorageBattlePassTask& tasks);

    void AddCompleteData(int id);
    const TableBattlePassTask* NextTask() const;  // the first that is open; null if the sheet has none
    void CompleteAll();                           // for the debug options

private:
    using Info = StorageBattlePassTaskInfo;
    enum class Notice { Show, Silent };

    struct DailyKind {
        TaskType type;
        int difficulty;
    };
    std::vector<DailyKind> DailyKinds() const;
    std::vector<const TableBattlePassTask*> RowsOf(const DailyKind& kind) const;
    const TableBattlePassTask* DrawDaily(const DailyKind& kind, int& resource) const;

    void DrawAll();
    void Refresh_Daily();
    void Refresh_Challenge();
    void Refresh_Fixation();
    bool IsOpen(const Info& task) const { return !task.isComplete && !IsGone(task); }
    bool Advance(Info& task, TaskType kind, int id, int count, Notice notice);
    void Finish(Info& task, const TableBattlePassTask& row);

    BattlePassModel& season;
    std::vector<const TableBattlePassTask*> drawn;
};

}
