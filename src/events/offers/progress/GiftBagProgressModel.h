#pragma once
// The Growing Gift: one paid pack and a ladder of tasks that count ordinary play. Anybody finishes the tasks, but only
// a buyer takes their rewards. A task with a deadline must be both finished and paid for before it.
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "events/offers/kit/OfferModel.h"
#include "events/offers/progress/GiftBagProgressConfigManager.h"
#include "sdk/storage/records/PackEvents.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupGiftBagProgressTask = "Activity/GiftBagProgress/UIPopupGiftBagProgressTask";
inline constexpr std::string_view UIPopupGiftBagProgressTaskCompleted =
    "Activity/GiftBagProgress/UIPopupGiftBagProgressTaskCompleted";
inline constexpr std::string_view UIGiftBagProgressHelp = "Activity/GiftBagProgress/UIGiftBagProgressHelp";
}

namespace Game {

class GiftBagProgressModel : public OfferModel<StorageGiftBagProgress>, public OneActivity<GiftBagProgressModel> {
public:
    using Task = Config::GiftBagProgressTaskConfig;
    using Pack = Config::GiftBagProgressGlobalConfig;
    enum DailyTaskTargetType : int { Add, Consume, Special };
    // Nothing counts merges, so a task of the kind MergeItem is never finished.
    enum DailyTaskSpecialCollectType : int {
        Bubble = -1,
        FlashSale = -2,
        GetCoin = -3,
        CompleteOrder = -4,
        MergeItem = -5
    };
    static constexpr std::string_view CanShowUICoolTimeKey = "GiftBagProgress_CanShowUI";

    GiftBagProgressModel();

    // --- The run

    const Pack* GlobalConfig() const;  // returns null if the player's group has none
    const std::vector<const Task*>& DailyTaskConfig() const { return tasks; }
    bool IsBought() const { return Storage().buyState; }
    // The pack is bought, and each task is claimed or was missed. One that was announced but paid for too late keeps
    // the event open until its end.
    bool IsFinish() const;
    bool HasPacks() const override { return GlobalConfig() && !tasks.empty() && !IsFinish(); }
    bool IsOpenPrivate() const { return IsOnOffer(); }
    std::string GetLeftTimeText() const;
    int GetRewardEnergy() const;  // what a tap on the icon can bring now, the pack included until it is bought

    // --- Tasks

    static ResList RewardsOf(const Task& task) { return ResData::FromLists(task.RewardId, task.RewardNum); }
    int GetTaskCollectCount(const Task& task) const;
    bool IsClaimable(const Task& task) const { return Storage().canCollectLevels.Contains(task.Id); }
    bool IsClaimed(const Task& task) const { return Storage().alreadyCollectLevels.Contains(task.Id); }
    bool IsTaskComplete(const Task& task) const;  // its row has the claim button, locked or not
    bool IsTaskCanShow(const Task& task) const;
    // The task has a deadline that has not passed, and is still open.
    bool TimeLimitTaskCanShow(const Task& task) const;
    int64_t TimeToDeadline(const Task& task) const;  // milliseconds; negative afterwards
    // Grants the rewards of a claimable task to a buyer. Otherwise it returns false and changes nothing.
    bool CollectTaskReward(const Task& task);

    // --- Counting

    void ListenToPlay();
    void OnAddRes(int resId, int count);
    void OnConsumeRes(int resId, int count);
    void CheckCollectType(int cType, int count);
    void OnBreakBubble() { CheckCollectType(Bubble, 1); }
    void OnFlashSale() { CheckCollectType(FlashSale, 1); }
    void OnGetCoin(int count) { CheckCollectType(GetCoin, count); }
    void OnCompleteOrder() { CheckCollectType(CompleteOrder, 1); }

    // --- The store and the pop-up queue

    // The pack with what the player has reached against the clock. That comes along if the payment outlasts the run.
    Deal DealOf(const Pack& pack) const;
    std::optional<Deal> FindDeal(int shopId) const override;
    bool CanShowUI();
    bool CheckUnCollectTaskRewards();
    void DebugClear();

    bool IsTextAnim = false;  // a finished task is being announced, and the badge holds still

protected:
    bool PurchaseSuccess(const Deal& deal) override;
    void GrantPack(const Deal& deal) override;
    std::string RecordKey(std::string_view runId) const override { return std::string(runId); }
    void OnRunBegins(StorageGiftBagProgress& record) override;
    void OnSheets() override;
    void FollowSheets() override;
    void OnScheduled() override;
    ResList Settle(StorageGiftBagProgress& record) override;
    bool IsStillNeeded(const StorageGiftBagProgress& record) const override;

private:
    using Counter = StorageDictionary<int, int>;

    static Records& StorageDic();
    StorageGiftBagProgress* FindUnboughtRun(const Deal& deal) const;
    int CountOf(const Task& task) const;
    bool IsReached(const Task& task) const { return CountOf(task) >= task.CollectCount; }
    void Count(Counter& counter, int type, int count, int shownStep);
    void CheckTaskComplete(int type);
    void PurchaseCheckLimitTaskComplete(int64_t waited = 0);  // milliseconds since the player went to pay
    void CompletedDailyTask(const Task& task);
    void PushCompletedTask(const Task& task);

    std::vector<const Task*> tasks;                     // of the player's group, in the order of the sheet
    std::map<int, std::vector<const Task*>> openTasks;  // those that are neither claimable nor claimed
    int lastAddValue = 0;                               // how far back the announcement's bar starts
};

}
