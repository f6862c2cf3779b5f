#include "events/kit/model/TimedEvent.h"

#include <algorithm>
#include <utility>

#include "common/time/TimeTexts.h"
#include "events/kit/model/RunText.h"
#include "events/kit/views/EventSkins.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/UIPopupActivityUnCollectRewardController.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Log.h"
#include "sdk/api/APIManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/popups/WindowsSinceMerge.h"
#include "ui/windows/UIManager.h"

namespace Game {

int TimedEvent::UnlockLevel() const {
    constexpr int levelsEarly = 2;
    if (!info.unlock) return 0;
    return FunctionUnlock::GetUnlockValue(*info.unlock) - (info.opensEarly ? levelsEarly : 0);
}

bool TimedEvent::IsUnlocked() const {
    if (!info.unlock) return true;
    return info.opensEarly ? FunctionUnlock::IsUnlockSoon(*info.unlock) : FunctionUnlock::IsOpen(*info.unlock);
}

int TimedEvent::PlayerGroup(int withoutSegment) const {
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    return segment && info.group ? int{segment->*info.group} : withoutSegment;
}

int64_t TimedEvent::Now() {
    return APIManager::Now();
}

// --- Phases

EventPhase TimedEvent::Phase() const {
    if (isBroken || isRowNew || !IsOpened() || !IsUnlocked()) return EventPhase::Closed;
    int64_t now = Now(), deadline = Deadline();
    if (now <= PreviewEnd()) return EventPhase::Preview;
    if (deadline > 0 && now >= deadline) return EventPhase::Over;
    return now < FarewellStart() ? EventPhase::Running : EventPhase::Farewell;
}

int64_t TimedEvent::PhaseTimeLeft() const {
    switch (Phase()) {
        case EventPhase::Preview: return PreviewEnd() - Now() + 1;  // its last millisecond is part of it
        case EventPhase::Running: {
            int64_t deadline = Deadline();
            return (deadline > 0 ? std::min(deadline, FarewellStart()) : FarewellStart()) - Now();
        }
        case EventPhase::Farewell: return GetActivityLeftTime();
        default: return 0;
    }
}

std::string TimedEvent::PhaseTimeText() const {
    return CommonUtils::FormatLongToTimeStr(PhaseTimeLeft());
}

bool TimedEvent::IsAvailable() const {
    EventPhase phase = Phase();
    return phase != EventPhase::Closed && phase != EventPhase::Over;
}

int64_t TimedEvent::PreviewTime() const {
    int64_t length = PreviewLength();
    return length > 0 && IsSkipActivityPreheating() ? 0 : length;
}

void TimedEvent::SetPreviewLeft(int seconds) {
    StartTime = static_cast<uint64_t>(Now() + seconds * int64_t{1000} - PreviewTime() - 1);
    InitServerDataFinish();
}

void TimedEvent::WatchPhase() {
    if (!Presence::IsThere()) return;                                         // after a logout
    if (HasSchedule() && !ActivityManager::Instance().HasSchedule()) return;  // and until the runs are known again
    if (!std::exchange(isEndSettled, HasEndedForPlayer()) && isEndSettled) {
        SettleEndedRuns();
        TellFreshEnd();
    }
    const EventPhase phase = Phase();
    const bool isRunning = phase == EventPhase::Running;
    if (isRunning) *attendedRun = ActivityId;
    if (!std::exchange(isPlayable, isRunning) && isRunning) InitServerDataFinish();
    if (phase == known->phase && ActivityId == known->run) return;
    *known = {phase, ActivityId};
    OnPhaseBegins(phase);
}

bool TimedEvent::IsTimeUp() const {
    return IsInitFromServer() && (ManualEnd || GetActivityLeftTime() == 0);
}

bool TimedEvent::IsTimeUpForPlayer() const {
    const bool hasRun = IsInitFromServer() || !HasSchedule();
    return IsTimeUp() || (hasRun && Deadline() > 0 && Now() >= Deadline());
}

bool TimedEvent::HasEnded() const {
    return IsTimeUp() && (ManualEnd || IsEndCertain());
}

bool TimedEvent::HasEndedForPlayer() const {
    return HasEnded() || (IsTimeUpForPlayer() && IsEndCertain());
}

// What begins and ends by itself goes on without a network.
bool TimedEvent::IsEndCertain() const {
    return !HasSchedule() || (ActivityManager::Instance().HasFreshSchedule() && APIManager::Instance().IsTimeCertain());
}

bool TimedEvent::HasAttended(std::string_view runId) const {
    return !runId.empty() && runId == ActivityId && runId == *attendedRun && IsUnlocked();
}

bool TimedEvent::CanDownLoadRes() const {
    return !info.unlock || FunctionUnlock::IsUnlockSoon(*info.unlock);
}

ActivityEntityBase::ResEntries TimedEvent::GetNeedResList(const std::string& activityId,
                                                          const ResEntries& allResList) const {
    if (SkinName().empty()) return ActivityEntityBase::GetNeedResList(activityId, allResList);
    const std::vector<std::string> skins = SkinsInUse();
    ResEntries needed;
    for (const std::string& file : allResList)
        if (std::ranges::any_of(skins, [&](const std::string& skin) { return EventSkins::IsFileOf(skin, file); }))
            needed.push_back(file);
    return ActivityEntityBase::GetNeedResList(activityId, needed);
}

// --- The schedule

void TimedEvent::InitFromServerData(const ActivityRun& run) {
    if (run.activityId != ActivityId) {
        if (HasAttended(ActivityId)) TellEnd();  // the next run may come before the end has been noticed
        attendedRun->clear();
    }
    isLearning = isRowNew = true;
    if (!run.activityId.empty()) SettleOtherRuns(run.activityId);  // while their sheets are still loaded
    ActivityEntityBase::InitFromServerData(run);
    LoadSheetsOf(run);
    isPrepared = false;
    Log::Debug("InitConfig:{0}", Guid());
    IsInited = true;
}

// A text that is empty or refused leaves the run the sheets that it has. The built-in ones are for a run without any.
void TimedEvent::LoadSheetsOf(const ActivityRun& run) {
    const RunText next{run.activityId, run.configJson};
    if (!next.text.empty() && next.KeepsRowsOf(RunText::Read(info.key)) && info.loadSheets(next.text)) {
        isBroken = false;
        next.Write(info.key);
    } else if (hasSheets ? sheetsRun == run.activityId : LoadKeptSheets(run.activityId)) {
        return;
    } else {
        LoadShippedSheets();
        RunText::Forget(info.key);
    }
    sheetsRun = run.activityId;
    hasSheets = areSheetsNew = true;
}

// Returns false if there are none of that run.
bool TimedEvent::LoadKeptSheets(std::string_view runId) {
    const RunText kept = RunText::Read(info.key);
    if (kept.text.empty() || (!runId.empty() && kept.run != runId) || !info.loadSheets(kept.text)) return false;
    sheetsRun = kept.run;
    isBroken = false;
    return hasSheets = true;
}

void TimedEvent::LoadShippedSheets() {
    isBroken = !info.loadSheets({});
    hasSheets = true;
}

void TimedEvent::OnScheduleRead() {
    if (!isRowNew) return;
    isUntold = BindRun();
    // The record may have another skin now.
    if (isUntold && !SkinName().empty() && !ManualEnd) UpdateActivityUsingResList(ActivityId, Download::Later);
}

void TimedEvent::InitServerDataFinish() {
    if (BindRun()) CallOnScheduled();
}

// Returns false if there is no run that can be played.
bool TimedEvent::BindRun() {
    if (ActivityId.empty() || isBroken) return false;
    if (!isRowNew) SettleOtherRuns(ActivityId);  // a new row has done it, by the other run's own sheets
    BindRecord();
    isRowNew = false;
    isPrepared = true;
    OnSheets();
    if (std::exchange(areSheetsNew, false)) {
        FollowSheets();
        areViewsOld = true;
    }
    return true;
}

void TimedEvent::CallOnScheduled() {
    isPlayable = IsRunning();
    if (!phaseWatch.IsRunning()) phaseWatch = Every(this, "WatchPhase", 0, 1, [this] { WatchPhase(); });
    OnScheduled();
    if (std::exchange(areViewsOld, false)) sheetsChanged.Raise();
}

void TimedEvent::SetTempEndTime(int seconds) {
    ActivityEntityBase::SetTempEndTime(seconds);
    InitServerDataFinish();
}

// Every event knows its run by now, and whether its files are here.
void TimedEvent::UpdateActivityState() {
    isLearning = false;
    for (const Owed& settled : std::exchange(owed, {})) Grant(settled);
    if (std::exchange(isUntold, false)) CallOnScheduled();
    if (IsEndCertain()) SettleEndedRuns();
    OnScheduleChecked();
}

// --- What is left at the end

// A run that ended while the game was closed is no longer listed.
void TimedEvent::RequireSheets() {
    if (!hasSheets && !LoadKeptSheets({})) LoadShippedSheets();
    if (!isBroken && !std::exchange(isPrepared, true)) OnSheets();
}

// The save in use is another player's now. Until the schedule has found its record there, the event has no run.
void TimedEvent::ForgetPlayer() {
    if (HasSchedule()) {
        ActivityId.clear();
        initedFromServer = IsInited = false;
    }
    isPrepared = isRowNew = isUntold = false;
    areSheetsNew = hasSheets;
    phaseWatch.Cancel();
    *known = {};
    waitingToShow.Cancel();
}

void TimedEvent::PaySettled(const ResList& rewards, bool isPaidFor) {
    if (rewards.empty()) return;
    if (isLearning) return owed.push_back({rewards, isPaidFor});
    Grant({rewards, isPaidFor});
}

void TimedEvent::Grant(const Owed& settled) {
    const auto& [rewards, isPaidFor] = settled;
    ResList granted = rewards;
    if (isPaidFor) std::erase_if(granted, LaterUse::PutIfRefused);
    if (!granted.empty() && info.endReason.reason == Protocol::ItemChangeReason{})
        Log::Error("{0} pays after its end and needs an .endReason for that", info.key);
    UserData::Instance().AddRes(granted, info.endReason);
    for (const ResData& reward : isPaidFor ? rewards : WhatArrives(rewards)) {
        auto same = std::ranges::find(*unseen, reward.id, &ResData::id);
        if (same == unseen->end())
            unseen->push_back(reward);
        else
            same->count += reward.count;
    }
    ShowWhenFree();
}

void TimedEvent::ShowWhenFree() {
    if (!waitingToShow.IsRunning()) waitingToShow = Every(this, "ShowSettled", 1, 1, [this] { TryShowSettled(); });
}

void TimedEvent::TryShowSettled() {
    if (!Presence::IsThere()) return waitingToShow.Cancel();
    if (!AutoPopUpUIQueue::IsScreenFree() || WindowsSinceMerge::Instance().AreEnough()) return;
    waitingToShow.Cancel();
    if (ShowSettledNow()) return;
    while (toldEndWindows < endWindows.size())
        if (endWindows[toldEndWindows++]()) return ShowWhenFree();  // the next one follows it
}

bool TimedEvent::ShowSettledNow() {
    if (unseen->empty()) return false;
    ShowSettled(std::exchange(*unseen, {}));
    TellFreshEnd();  // comes next
    return true;
}

// Who comes back after days would see one goodbye after another. What ended without them has its turn in the pop-up
// queue, which opens only a few windows at a time.
void TimedEvent::TellFreshEnd() {
    if (!HasEnded() || HasAttended(ActivityId)) TellEnd();
}

void TimedEvent::TellEnd() {
    toldEndWindows = 0;
    ShowWhenFree();
}

void TimedEvent::ShowSettled(const ResList& rewards) {
    UncollectedRewards owed{.rewards = rewards, .grant = Grant::Arrived};
    LocalizationManager::Instance().TryGetLocalizedString(std::string(info.key) + "_title", owed.event);
    UIManager::Open<UIPopupActivityUnCollectRewardController>(owed);
}

}
