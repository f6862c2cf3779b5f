#include "events/kit/model/TimedEvent.h"

#include <algorithm>
#include <utility>

#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/UIPopupActivityUnCollectRewardController.h"
#include "platform/core/Log.h"
#include "sdk/api/APIManager.h"
#include "ui/popups/GuideState.h"
#include "ui/windows/UIManager.h"

namespace Game {

bool TimedEvent::IsUnlocked() const {
    return !info.unlock || FunctionUnlock::IsOpen(*info.unlock);
}

bool TimedEvent::HasEnded() const {
    return IsInitFromServer() && (ManualEnd || GetActivityLeftTime() == 0);
}

bool TimedEvent::CanDownLoadRes() const {
    return !info.unlock || FunctionUnlock::IsUnlockSoon(*info.unlock);
}

// --- The schedule

void TimedEvent::InitFromServerData(const ActivityRun& run) {
    if (!run.activityId.empty()) SettleOtherRuns(run.activityId);  // while their sheets are still loaded
    ActivityEntityBase::InitFromServerData(run);
    info.loadSheets(run.configJson);
    hasSheets = true;
    Log::Debug("InitConfig:{0}", Guid());
    InitServerDataFinish();
    IsInited = true;
}

void TimedEvent::InitServerDataFinish() {
    if (ActivityId.empty()) return;
    SettleOtherRuns(ActivityId);
    BindRecord();
    OnScheduled();
}

void TimedEvent::SetTempEndTime(int seconds) {
    ActivityEntityBase::SetTempEndTime(seconds);
    InitServerDataFinish();
}

void TimedEvent::UpdateActivityState() {
    SettleEndedRuns();
    OnScheduleChecked();
}

// --- What is left at the end

bool TimedEvent::IsPast(int64_t serverTime) {
    return static_cast<int64_t>(APIManager::Instance().GetServerTime()) >= serverTime;
}

// A run that ended while the game was closed is no longer listed, so the built-in sheets have to do.
void TimedEvent::RequireSheets() {
    if (!std::exchange(hasSheets, true)) info.loadSheets({});
}

void TimedEvent::PaySettled(const ResList& rewards) {
    if (rewards.empty()) return;
    UserData::Instance().AddRes(rewards, info.endReason);
    for (const ResData& reward : rewards) {
        auto same = std::ranges::find(unseen, reward.id, &ResData::id);
        if (same == unseen.end())
            unseen.push_back(reward);
        else
            same->count += reward.count;
    }
    if (!waitingToShow.IsRunning()) waitingToShow = Every(this, "ShowSettled", 1, 1, [this] { TryShowSettled(); });
}

void TimedEvent::TryShowSettled() {
    if (!UIManager::Instance().CanShowOtherWindows()) return;
    if (GuideState::Get().IsShowingGuide() || StoryState::Get().IsShowingStory()) return;
    ShowSettledNow();
}

bool TimedEvent::ShowSettledNow() {
    waitingToShow.Cancel();
    if (unseen.empty()) return false;
    ShowSettled(std::exchange(unseen, {}));
    return true;
}

void TimedEvent::ShowSettled(const ResList& rewards) {
    UIManager::Open<UIPopupActivityUnCollectRewardController>({.rewards = rewards, .grant = Grant::AlreadyDone});
}

}
