#pragma once
// Doctor's Orders: four days with a list of things to do each. The player ticks off what is done; the last tick of a
// day pays that day's medicine, and the last of all pays the soup. Lists are ticked off day by day, but everything
// counts for all of them from the first minute on.
#include <string_view>
#include <vector>

#include "events/errands/prescription/StageRewardConfigManager.h"
#include "events/kit/model/EventModel.h"
#include "sdk/storage/records/ScoreEvents.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupStageRewards = "Activity/Stagerewards/UIPopupStagerewards";
inline constexpr std::string_view UIStagerewardsOpenBox = "Activity/Stagerewards/UIStagerewardsOpenBox";
}

namespace Game {

class StageRewardModel : public EventModel<StorageStageReward>, public OneActivity<StageRewardModel> {
public:
    using TaskRow = Config::StageRewardTask1;
    static constexpr int StageCount = Config::StageRewardConfigManager::StageCount;
    static constexpr int FinalStage = Config::StageRewardConfigManager::FinalStage;

    // What a task counts. Tasks of the same type share one count.
    enum class TaskEnum : int {
        OrderType = 1,
        MergeType,
        EnergyType,
        GoldType,     // coins earned
        StarType,     // wishing stars
        RabbitType,   // nothing counts it
        DiamondType,  // gems spent, and levels of a treasure hunt
        ChargeType,   // purchases
        CardLevel1Type = 101,
        CardLevel5Type = 105,
    };
    enum class TaskStateEnum { Normal, Finish, Receive };  // under way, ticked off, ready to be ticked off

    StageRewardModel();

    // Whether things count and lists can be ticked off: not without a group, and not after the soup.
    bool IsPlaying() const;
    void AddCompletedTask(TaskEnum type, int count);

    // --- The lists

    int CurrentStage() const { return CurrentStage(Storage()); }  // FinalStage when all four are done
    // In the order in which the window shows them: ready, under way, ticked off.
    std::vector<const TaskRow*> GetCurrentStateTask(int stage) const;
    TaskStateEnum GetTaskState(const TaskRow& task) const { return StateIn(Storage(), task); }
    int GetCurrentTaskProgress(const TaskRow& task) const;
    int GetCurrentRewardProgress(int stage) const;  // how many of its tasks are ticked off
    int CountReady() const;                         // in the current stage
    ResList GetCurrentRewards(int stage) const;
    bool IsGetReward(int stage) const;

    // What a tick has paid.
    struct Paid {
        bool isStageDone = false;
        ResList stage, end;
    };
    // Ticks a task of the current stage off, if it is ready. What that completes is the player's when this returns.
    bool AddRewardTask(const TaskRow& shown, Paid& paid);

    bool CanShowUI();  // opens the window once a day
    static void OpenStageRewardUI();

    // --- For the debug options

    void DebugCompleteAllStageReward();

private:
    void OnRunBegins(StorageStageReward& record) override;
    void FollowSheets() override;
    void OnScheduled() override;
    ResList Settle(StorageStageReward& record) override;

    int CurrentStage(const StorageStageReward& record) const;
    static TaskStateEnum StateIn(const StorageStageReward& record, const TaskRow& task);
    std::vector<const TaskRow*> TasksOf(const StorageStageReward& record, int stage) const;
    const Config::StageRewards* RewardOf(const StorageStageReward& record, int stage) const;
    bool TakeIfDone(StorageStageReward& record, ResList& paid) const;
};

}
