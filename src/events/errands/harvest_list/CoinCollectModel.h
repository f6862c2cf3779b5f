#pragma once
// The Harvest List: each line asks for coins earned or energy spent, and pays by itself when it is done. When all lines
// are done, a last prize waits on the event's icon. The run opens with a preview, in which nothing counts.
#include <string_view>

#include "events/errands/harvest_list/CoinCollectConfigManager.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/model/Progress.h"
#include "sdk/storage/records/CoinEvents.h"

namespace Game::UINameConst {
inline constexpr std::string_view UICoinCollectMain = "Activity/CoinCollect/UICoinCollectMain";
inline constexpr std::string_view UICoinCollectTaskCompleted = "Activity/CoinCollect/UICoinCollectTaskCompleted";
}

namespace Game {

class CoinCollectModel : public EventModel<StorageCoinCollect>, public OneActivity<CoinCollectModel> {
public:
    using Task = Config::CoinCollectTaskConfig;
    using Target = Task::Target;
    using enum Task::Target;
    static constexpr int AnyCoin = Task::AnyCoin;

    CoinCollectModel();

    // --- The list

    static const Config::Table<Task>& Tasks();
    static ResList FinialRewards();
    int GetTaskCollectCount(const Task& task) const;
    bool IsDone(const Task& task) const { return Storage().alreadyCollectLevels.Contains(task.Id); }
    int Level() const;  // the lines that are done
    static int MaxLevel() { return static_cast<int>(Tasks().Count()); }
    bool IsMaxLevel() const { return Level() == MaxLevel(); }

    // --- Playing

    void ListenToPlay();
    void OnAddRes(int resId, int count) { Count(Storage().targetCollectState, resId, count); }
    void OnConsumeRes(int resId, int count) { Count(Storage().targetConsumeState, resId, count); }
    void OnGetCoin(int count) { Count(Storage().specialTargetState, AnyCoin, count); }

    bool CanCollect() const { return IsRunning() && !Storage().unCollectRewards.IsEmpty(); }
    void CollectFinalReward();
    bool IsOver() const { return Storage().isCollectFinalReward; }

    bool CanShowMainPopup();  // opens the list once a day

private:
    using Counter = StorageDictionary<int, int>;

    int64_t PreviewLength() const override;
    void FollowSheets() override;
    void OnScheduled() override;
    ResList Settle(StorageCoinCollect& record) override;
    void Count(Counter& counter, int type, int count);
    void CheckTaskComplete(int added);
    void CompletedCoinRushTask(const Task& task, int added);
};

}
